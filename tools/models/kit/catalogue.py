"""Finds the description files: KIND/AssetID.py describes the model AssetID."""
from importlib import import_module
from pathlib import Path

HOME = Path(__file__).parent.parent
OUT = HOME / "out"  # contact sheets; models go where the game finds them
PROJECT = HOME.parent.parent
CONTENT = PROJECT / "content"
SHIPPED = {"people": CONTENT / "resources/Character/Prefab", "bows": CONTENT / "resources/Character/Bow"}
SHIPPED["stands"] = CONTENT / "resources/Lobby"
KINDS = {"animals": "kit.quadruped.animal", "people": "kit.person.person", "bows": "kit.bow.bow"}
KINDS |= {"stages": "kit.stage.stage", "stands": None}


def names():
    """name -> kind."""
    return {file.stem: kind for kind in KINDS for file in sorted((HOME / kind).glob("*.py"))}


def kind_of(name):
    known = names()
    if name not in known:
        raise SystemExit(f"no model {name}; there are {', '.join(known)}")
    return known[name]


def file_of(name):
    """Animals and grounds have a bundle each, named like them in small letters."""
    first = name.split("_")[0]
    return SHIPPED.get(kind_of(first), CONTENT / "bundles" / first.lower()) / f"{name}.glb"


def build(name):
    """Writes the model (a bow with its arrow) and returns the files. A description can have a build() of its own, as
    birds do, which is used instead of the common one for its kind."""
    kind = kind_of(name)
    description = import_module(f"{kind}.{name}")
    maker = description if hasattr(description, "build") else import_module(KINDS[kind])
    models = maker.build(name, description)
    for part, model in models.items():
        model.save(file_of(part))
    return [file_of(part) for part in models]


def ready(name):
    """The file of a model that is shown beside another; builds it if there is none yet."""
    if not file_of(name).exists():
        build(name.removesuffix("_arrow"))
    return file_of(name)
