"""Makes the MP3 files: build.py [name ...], all of the inventory without names."""
import importlib
import subprocess
import sys
import tempfile
from concurrent.futures import ProcessPoolExecutor

import numpy as np
from scipy.io import wavfile
from scipy.ndimage import maximum_filter1d, uniform_filter1d

from effects import SOUNDS
from files import FILES, path_of
from player import RATE
from shape import gain, high, loudest, loudness, peak

MUSIC_LOUDNESS = -23
CEILING = -2.0                                       # true peak; leaves room for what MP3 adds


def limited(sound):
    """Turns peaks down for a few milliseconds."""
    reach = RATE // 250
    level = maximum_filter1d(np.abs(np.atleast_2d(sound)).max(axis=0), 2 * reach + 1)
    turn = np.minimum(1, gain(CEILING - 0.3) / (level + 1e-9))
    return sound * uniform_filter1d(turn, reach)


def effect(name):
    recipe, level, jingle = SOUNDS[name]
    sound = high(np.asarray(recipe(), float), 45)
    envelope = maximum_filter1d(np.abs(sound), RATE // 50)
    floor, fade = (-48, 0.3) if jingle else (-36, 0.12)
    heard = np.flatnonzero(envelope > envelope.max() * gain(floor))
    first = np.flatnonzero(np.abs(sound) > np.abs(sound).max() * gain(-50))[0]
    sound = sound[max(0, first - 60):heard[-1]]
    fade = min(len(sound) // 3, int(fade * RATE))
    sound[:60] *= np.linspace(0, 1, 60) ** 2
    sound[-fade:] *= np.cos(np.linspace(0, np.pi / 2, fade)) ** 2
    return limited(sound * gain(level - loudest(sound)))


def music(name):
    loop = importlib.import_module("scores." + name).song().sound()
    return limited(loop * gain(MUSIC_LOUDNESS - loudness(loop)))


def make(item):
    pack, name = item
    sound, options = (effect(name), ["-m", "m", "-b", "96"]) if name in SOUNDS else (music(name), ["-b", "160"])
    target = path_of(pack, name)
    target.parent.mkdir(exist_ok=True)
    with tempfile.NamedTemporaryFile(suffix=".wav") as plain:
        wavfile.write(plain.name, RATE, np.round(sound.T * 2 ** 31).astype(np.int32))
        # lame turns everything down to 0.95 by itself
        subprocess.run(["lame", "--quiet", "-q", "0", "--noreplaygain", "--scale", str(1 / 0.95), *options,
                        plain.name, str(target)], check=True)
    return f"{pack}/{name}: {sound.shape[-1] / RATE:.2f} s, peak {peak(sound):.1f} dB"


if __name__ == "__main__":
    if unknown := set(sys.argv[1:]) - {name for _, name in FILES}:
        sys.exit(f"inventory/sounds.json does not list {', '.join(sorted(unknown))}")
    wanted = [(pack, name) for pack, name in FILES if len(sys.argv) < 2 or name in sys.argv[1:]]
    wanted.sort(key=lambda item: item[1] in SOUNDS)  # the long ones first
    with ProcessPoolExecutor() as workers:
        for line in workers.map(make, wanted):
            print(line, flush=True)
