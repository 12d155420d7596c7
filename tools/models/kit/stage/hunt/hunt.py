"""What a hunt needs on a ground, found for any description: solids, land to walk on, and three presets."""
from dataclasses import dataclass

import numpy as np

from kit.stage.hunt.courses import Hidden, courses, flight
from kit.stage.hunt.places import FAR, places
from kit.stage.hunt.preset import MOVE, document, text
from kit.stage.hunt.sight import Eye
from kit.stage.hunt.solids import Solids
from kit.stage.hunt.walk import Walk

STARTS = ((0, 0), (-2.5, 5), (2.5, -5))  # how far to the right of the middle, and where the archer faces
REACHES = (34, 46, FAR)  # metres to the animals: the first with enough places; the nearest is only for beginners
TAUGHT = "MapMeadow"  # the first stage, where the tutorial takes the first preset
ANIMALS = 7  # at once, see the table RefAnimalCountGroup
LONGEST = 85  # metres that the slowest animal runs before the field is given up


@dataclass
class Preset:
    start: float  # how far to the right of the middle
    eye: Eye
    places: list
    tutorial: list
    courses: list


class Hunt:
    """`problems` say what a description must still provide."""

    def __init__(self, name, stage):
        self.name, self.problems, self.land = name, [], stage.land
        self.solids = Solids(stage.scene)
        self.walk = Walk(stage, self.solids.ground)
        faces, aside = self.solids.triangles(), MOVE / 2
        eyes = {x: Eye(stage.land, faces, x) for x in sorted({x + k for x, _ in STARTS for k in (-aside, 0, aside)})}
        self.hidden, self.presets, used = Hidden(eyes.values(), self.walk), [], []
        for i, (x, facing) in enumerate(STARTS):
            eye = eyes[x].turned(facing)
            for far in REACHES[name != TAUGHT :]:
                random = np.random.default_rng(i)
                own = places(eye, self.walk, random, () if i else stage.spots, used, far=far)
                if len(own) > ANIMALS:  # one to spare
                    break
            isTaught = i == 0 and name == TAUGHT
            easy = places(eye, self.walk, random, count=6, covered=(), far=32, view=13) if isTaught else []
            self.presets.append(Preset(x, eye, own, easy, courses(eye, self.walk, self.hidden, random, own)))
            self.check(i + 1, self.presets[-1])
            used += own

    def check(self, number, preset):
        def need(isMet, text):
            if not isMet:
                self.problems.append(f"preset {number}: {text}")

        own, easy, ways = preset.places, preset.tutorial, preset.courses
        aside = np.linspace(-MOVE, MOVE, 21) / 2 + preset.start
        need(not self.walk.isTaken(aside, aside * 0).any(), "something stands where the archer steps aside")
        need(len(own) >= ANIMALS, f"only {len(own)} places for animals in view, {ANIMALS} are needed")
        need(len(easy) > 3 or self.name != TAUGHT or number > 1, f"only {len(easy)} near places for the tutorial")
        need(len(ways) > 1, f"only {len(ways)} ways out of sight")
        for place in own + easy if ways else ():
            far = flight(self.walk, ways, place, self.walk.distances(place.x, place.z, LONGEST))
            need(far < LONGEST, f"{far:.0f} m to flee from ({place.x:.0f}, {place.z:.0f})")

    def save(self, path):
        self.solids.save(path, self.walk.mesh)
        bundle = path.parent.with_name(path.parent.name + "preset")
        bundle.mkdir(exist_ok=True)
        for i, preset in enumerate(self.presets):
            name = f"{self.name}Preset{i + 1}"
            (bundle / f"{name}.obj.json").write_text(text(document(name, preset, self.walk.height)) + "\n")
        if self.problems:
            raise SystemExit("\n".join(f"{self.name}, {problem}" for problem in self.problems))
