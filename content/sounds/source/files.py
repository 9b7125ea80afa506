"""The sounds that the inventory asks for, and where their files lie."""
import json
from pathlib import Path

SOUNDS_FOLDER = Path(__file__).resolve().parent.parent
INVENTORY = json.loads((SOUNDS_FOLDER.parent / "inventory" / "sounds.json").read_text())
FILES = [(entry["pack"], entry["name"]) for entry in INVENTORY["entries"]]


def path_of(pack, name):
    return SOUNDS_FOLDER / "packs" / pack / (name + ".mp3")
