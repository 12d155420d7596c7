"""Pictures of a model file as the game shows it, from where the archer's camera stands."""
import subprocess
import tempfile
from functools import cache
from pathlib import Path

from PIL import Image

from kit.catalogue import PROJECT


@cache
def program():
    folder = PROJECT / "build/play"
    subprocess.run([PROJECT / "tools/configure", folder, "-DCMAKE_BUILD_TYPE=Release"], check=True)
    subprocess.run(["cmake", "--build", folder, "--target", "photograph"], check=True)
    return folder / "photograph"


def photograph(model, yaw=0, pitch=0, fov=60, size=(720, 1440)):
    with tempfile.TemporaryDirectory() as folder:
        picture = Path(folder, "picture.png")
        subprocess.run([str(part) for part in (program(), model, picture, *size, yaw, pitch, fov)], check=True)
        return Image.open(picture).convert("RGB")


def photographs(scene, views):
    """Of a scene that has no file; each view holds arguments of photograph()."""
    with tempfile.TemporaryDirectory() as folder:
        model = Path(folder, "scene.glb")
        scene.save(model)
        return [photograph(model, **view) for view in views]
