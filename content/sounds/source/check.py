"""Listens to the finished files with a meter: every sound of the inventory, as the game decodes it."""
import importlib
import subprocess
import sys
from concurrent.futures import ProcessPoolExecutor

import numpy as np

from build import MUSIC_LOUDNESS
from effects import SOUNDS
from files import FILES, path_of
from player import RATE
from shape import high, loudest, loudness, peak

LARGEST = 14_000_000


def decoded(path):
    """Samples, one row a channel. mpg123 drops what the encoder added at both ends."""
    about = subprocess.run(["ffprobe", "-v", "error", "-show_entries", "stream=channels,sample_rate", "-of", "csv=p=0",
                            str(path)], capture_output=True, text=True, check=True).stdout.strip().split(",")
    rate, channels = int(about[0]), int(about[1])
    raw = subprocess.run(["mpg123", "-q", "-s", "-e", "f32", str(path)], capture_output=True, check=True).stdout
    return rate, np.frombuffer(raw, np.float32).reshape(-1, channels).T.astype(float)


def check(item):
    pack, name = item
    path = path_of(pack, name)
    if not path.exists():
        return name, "", ["is missing"]
    rate, sound = decoded(path)
    faults = []

    def expect(right, fault):
        if not right:
            faults.append(fault)

    top = np.abs(sound).max()
    expect(rate == RATE, f"rate is {rate}")
    expect(peak(sound) < -1, f"true peak is {peak(sound):.1f} dB")
    expect(np.abs(sound.mean(axis=1)).max() < 0.002, "is not centred on zero")
    seconds = sound.shape[1] / RATE
    if name in SOUNDS:
        _, wanted, jingle = SOUNDS[name]
        level = loudest(sound)
        expect(len(sound) == 1, "is not mono")
        expect(seconds < (16 if jingle else 4.2), f"is {seconds:.1f} s long")
        expect(wanted - 2.5 < level < wanted + 1, f"is at {level:.1f} LUFS, not {wanted}")
        expect(np.abs(sound[:, :20]).max() < 0.1 * top, "starts with a click")
        expect(np.abs(sound[:, -20:]).max() < 0.005 * top, "ends with a click")
        loud = np.flatnonzero(np.abs(sound[0]) > 0.1 * top)[0] / RATE
        expect(loud < 0.15, f"speaks only after {loud:.2f} s")
    else:
        song = importlib.import_module("scores." + name).song()
        level = loudness(sound)
        expect(len(sound) == 2, "is not stereo")
        expect(60 <= seconds <= 180, f"is {seconds:.1f} s long")
        expect(sound.shape[1] == song.length, "does not last exactly its bars")
        expect(abs(level - MUSIC_LOUDNESS) < 0.5, f"is at {level:.1f} LUFS")
        # Where the end meets the start there is no jump, and no more hiss than on any other beat.
        expect(np.abs(sound[:, 0] - sound[:, -1]).max() < 0.03, "jumps where it loops")
        around = np.roll(sound, RATE, axis=1)
        hiss = np.abs(high(around, 6000, 4)).max(axis=0)
        beats = [hiss[at:at + RATE // 50].max() for at in range(RATE - RATE // 100, len(hiss) - RATE, song.beat)]
        expect(beats[0] <= 1.2 * max(beats[1:]), "clicks where it loops")
    return name, f"{seconds:6.2f} s {level:6.1f} LUFS {peak(sound):6.1f} dB {path.stat().st_size / 1000:7.1f} kB", faults


if __name__ == "__main__":
    wrong = 0
    with ProcessPoolExecutor() as workers:
        for name, line, faults in workers.map(check, FILES):
            print(f"{name:24}{line}{''.join('  ' + fault for fault in faults)}")
            wrong += bool(faults)
    size = sum(path_of(pack, name).stat().st_size for pack, name in FILES)
    print(f"{len(FILES)} files, {size / 1e6:.1f} MB, {wrong} with faults")
    sys.exit(wrong > 0 or size > LARGEST)
