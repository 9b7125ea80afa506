"""The sounds that the inventory asks for, and where their files lie."""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parents[2]))
from making import listed

SOUNDS_FOLDER = Path(__file__).resolve().parent.parent
FILES = [(entry["pack"], entry["name"]) for entry in listed("sounds")]


def path_of(pack, name):
    return SOUNDS_FOLDER / "packs" / pack / (name + ".mp3")
