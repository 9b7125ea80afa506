#!/usr/bin/env python3
"""Validates the content inventory beside this file and prints counts. Exit status 1 when something is wrong."""
import json
import re
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))
from making import CONTENT, bindings, fill, load as read

errors = []

STR, BOOL, INT, NUM, LIST, ANY = str, bool, int, (int, float), list, object
OPT_STR, OPT_NUM, OPT_LIST, OPT_DICT = (str, type(None)), (int, float, type(None)), (list, type(None)), (dict, type(None))
COMMON = dict(name=STR, pattern=OPT_DICT, optional=BOOL, placed_by_us=BOOL, used_by=LIST, priority=INT, use=STR)
FIELDS = {
    "packs": dict(COMMON, file=OPT_STR, load=LIST, level=OPT_DICT, atlases=LIST, textures=LIST, skeletons=LIST,
                  layouts=LIST, fonts=LIST, objects=LIST, sounds=LIST),
    "textures": dict(COMMON, atlases=LIST, packs=LIST, size=OPT_LIST),
    "skeletons": dict(COMMON, pack=STR, atlas=STR, frame_rate=OPT_NUM, armatures=LIST),
    "sequences": dict(COMMON, atlas=STR, fps=NUM, passes=INT, min_frames=INT, size=OPT_LIST, overlaps=LIST),
    "layouts": dict(COMMON, pack=STR, document=STR, path=STR, drawn=BOOL, nodes=LIST),
    "sounds": dict(COMMON, pack=STR, constants=LIST, music=BOOL),
    "texts": dict(COMMON, args=LIST, english=OPT_STR, plural=BOOL),
    "config": dict(COMMON, file=STR, pack=OPT_STR, form=STR, keys=LIST),
    "levels": dict(key=STR, pattern=OPT_DICT, type=STR, default=ANY, required=STR, elements=LIST, used_by=LIST,
                   priority=INT, meaning=STR, values=LIST),
    "particles": dict(COMMON, textures=LIST, in_code=BOOL, values=LIST),
    "fonts": dict(COMMON, pack=STR, scripts=LIST, face=STR),
}
PARTS = {
    ("skeletons", "armatures"): dict(name=STR, movements=LIST, slots=LIST, use=STR),
    ("layouts", "nodes"): dict(path=STR, pattern=OPT_DICT, kind=STR, only=OPT_STR, optional=BOOL, tokens=LIST, use=STR),
    ("config", "keys"): dict(key=STR, type=STR, required=BOOL, default=ANY, meaning=STR),
    ("levels", "values"): dict(value=ANY, to=OPT_NUM, meaning=STR),
    ("particles", "values"): dict(key=STR, value=ANY),
}
LOADS = set("built_in boot start spinner tutorial map_mirel map_main mine screen level level_end dialog banner".split())
KINDS = set("container placeholder picture progress text button connect_button count_button pulse_button "
            "settings_button check_box tab list anchor".split())


def error(*words):
    errors.append(" ".join(str(w) for w in words))


def is_a(value, kind):
    if kind is ANY:
        return True
    if isinstance(value, bool):
        return kind is BOOL
    return isinstance(value, kind)


def expand(name, pattern, fixed=None):
    """Every name of a family, with the values its variables have."""
    fixed = fixed or {}
    for values in bindings({k: v for k, v in (pattern or {}).items() if k not in fixed}):
        yield fill(name, {**fixed, **values}), {**fixed, **values}


def check_fields(where, entry, fields):
    if not isinstance(entry, dict) or set(entry) != set(fields):
        error(where, "has the wrong fields", sorted(set(entry) ^ set(fields)))
        return False
    for field, kind in fields.items():
        if not is_a(entry[field], kind):
            error(where, field, "has the wrong type")
    return True


def check_pattern(where, name, pattern, outer=()):
    variables = set(re.findall(r"\{(\w+)\}", name))
    own = set(pattern or {})
    if own - variables or variables - own - set(outer):
        error(where, "variables and pattern differ")
    for bounds in (pattern or {}).values():
        if set(bounds) not in ({"from", "to"}, {"in"}) or not bindings({"": bounds}):
            error(where, "bad bounds", bounds)


def load():
    data = {}
    for kind, fields in FIELDS.items():
        document = read(CONTENT / "inventory" / (kind + ".json"))
        wanted = {"entries", "not_needed"} | ({"examples"} if kind == "levels" else set())
        if set(document) != wanted:
            error(kind, "top level holds", sorted(document))
        data[kind] = []
        for entry in document["entries"]:
            where = "%s: %s" % (kind, entry.get("name", entry.get("key")))
            if not check_fields(where, entry, fields):
                continue
            data[kind].append(entry)
            if kind != "levels":
                check_pattern(where, entry["name"], entry["pattern"])
            if entry["priority"] not in (1, 2, 3) or not entry["used_by"]:
                error(where, "needs a priority from 1 to 3 and a user")
            for (owner, field), parts in PARTS.items():
                if owner == kind:
                    for part in entry[field]:
                        check_fields(where + " " + field, part, parts)
        if kind not in ("levels", "textures"):  # a picture may exist twice, in atlases that are never loaded together
            seen = set()
            for entry in data[kind]:
                for name, _ in expand(entry["name"], entry["pattern"]):
                    if name in seen:
                        error(kind, name, "is listed twice")
                    seen.add(name)
        data[kind + " not needed"] = document["not_needed"]
    return data


def names(entries):
    result = set()
    for entry in entries:
        result.add(entry["name"])
        result.update(name for name, _ in expand(entry["name"], entry["pattern"]))
    return result


def check_references(data):
    packs = {}
    atlases = set()
    for pack in data["packs"]:
        where = "packs: " + pack["name"]
        if not pack["load"] or set(pack["load"]) - LOADS or (pack["level"] is not None) != ("level" in pack["load"]):
            error(where, "bad load moments")
        for name, bound in expand(pack["name"], pack["pattern"]):
            packs[name] = pack
            atlases.update(atlas for one in pack["atlases"] for atlas, _ in expand(one, None, bound))
        packs[pack["name"]] = pack
        atlases.update(pack["atlases"])
    holds = {"skeletons": "skeletons", "layouts": "layouts", "fonts": "fonts", "sounds": "sounds"}
    for kind, field in holds.items():
        listed = {(pack["name"], name) for pack in data["packs"] for name in pack[field]}
        for entry in data[kind]:
            if entry["pack"] not in packs:
                error(kind, entry["name"], "lies in an unknown pack", entry["pack"])
            elif (packs[entry["pack"]]["name"], entry["name"]) not in listed:
                error("packs:", entry["pack"], "does not list", entry["name"])
            listed.discard((entry["pack"], entry["name"]))
        for pack, name in listed:
            error("packs:", pack, "lists the unknown", field, name)
    for entry in data["textures"]:
        if not entry["atlases"] and not entry["packs"]:
            error("textures:", entry["name"], "has no home")
        for atlas in entry["atlases"]:
            if atlas not in atlases:
                error("textures:", entry["name"], "lies in the unknown atlas", atlas)
        for pack in entry["packs"]:
            if pack not in packs or entry["name"] not in packs[pack]["textures"]:
                error("textures:", entry["name"], "is not listed by the pack", pack)
    for entry in data["skeletons"] + data["sequences"]:
        if entry["atlas"] not in atlases:
            error(entry["name"], "lies in the unknown atlas", entry["atlas"])
    documents = names(data["config"])
    for pack in data["packs"]:
        for name in pack["objects"]:
            if name not in documents:
                error("packs:", pack["name"], "holds the unknown document", name)
    for entry in data["config"]:
        if entry["pack"] is not None and entry["pack"] not in packs:
            error("config:", entry["name"], "lies in the unknown pack", entry["pack"])
    textures = names(data["textures"])
    for entry in data["particles"]:
        for texture in entry["textures"]:
            if texture not in textures:
                error("particles:", entry["name"], "uses the unknown texture", texture)


def check_homes(data):
    """One atlas or plain pack must not hold a name twice, and frame prefixes must not take other pictures."""
    held = {}
    for entry in data["textures"]:
        for name, bound in expand(entry["name"], entry["pattern"]):
            for home in entry["atlases"] + entry["packs"]:
                home = next(expand(home, None, bound))[0]
                if name in held.setdefault(home, set()):
                    error("textures:", name, "is listed twice in", home)
                held[home].add(name)
    frames = {}
    for entry in data["sequences"]:
        for name, _ in expand(entry["name"], entry["pattern"]):
            frames.setdefault(entry["atlas"], []).append((name, entry["overlaps"]))
    for atlas, prefixes in frames.items():
        others = held.get(atlas, set()) | {prefix for prefix, _ in prefixes}
        for prefix, overlaps in prefixes:
            for other in others:
                if other != prefix and other.lower().startswith(prefix.lower()) and other not in overlaps:
                    error("sequences:", prefix, "also takes", other, "in", atlas)


def check_layouts(data):
    tokens = names(data["texts"])
    pictures = {}
    for view in data["layouts"]:
        outer = view["pattern"] or {}
        paths = [node["path"] for node in view["nodes"]]
        known = [re.compile(re.sub(r"\\\{\w+\\\}", "[^.]+", re.escape(path)) + "$") for path in paths]
        if len(set((n["path"], json.dumps(n["pattern"]), n["only"]) for n in view["nodes"])) != len(paths):
            error("layouts:", view["name"], "lists a node twice")
        for node in view["nodes"]:
            where = "layouts: %s %s" % (view["name"], node["path"])
            check_pattern(where, node["path"], node["pattern"], outer)
            if node["kind"] not in KINDS or node["only"] not in (None, "V", "H"):
                error(where, "has a bad kind or orientation")
            for token in node["tokens"]:
                if token not in tokens:
                    error(where, "shows the unknown text", token)
            parent = node["path"].rpartition(".")[0]
            if parent and parent not in paths:
                samples = [name for name, _ in expand(parent, {k: v for k, v in dict(outer, **(node["pattern"] or {})).items()
                                                               if "{%s}" % k in parent})]
                if not all(any(pattern.match(sample) for pattern in known) for sample in samples):
                    error(where, "has no parent node")
            face = node["kind"].endswith("button") and not any(
                path.startswith(node["path"] + ".") and path.lower().endswith("bg") for path in paths)
            if (face or node["kind"] in ("picture", "progress")) and view["drawn"]:
                for name, _ in expand(node["path"].rpartition(".")[2],
                                      {k: v for k, v in (node["pattern"] or {}).items()
                                       if "{%s}" % k in node["path"].rpartition(".")[2]}):
                    key = (view["pack"], name)
                    pictures[key] = min(pictures.get(key, 9), view["priority"])
    return pictures


def report(data, pictures):
    print("%-22s %8s %8s %8s %8s %8s" % ("names by priority", "1", "2", "3", "all", "optional"))

    def row(title, counts, optional):
        print("%-22s %8d %8d %8d %8d %8d" % (title, counts[1], counts[2], counts[3], sum(counts.values()), optional))

    for kind in FIELDS:
        counts, optional = {1: 0, 2: 0, 3: 0}, 0
        for entry in data[kind]:
            pattern = entry["pattern"] if kind != "levels" else None
            for _, bound in expand(entry.get("name", ""), pattern):
                counts[3 if bound.get("o") == "H" else entry["priority"]] += 1
                optional += bool(entry.get("optional"))
        row(kind, counts, optional)
    counts = {1: 0, 2: 0, 3: 0}
    for priority in pictures.values():
        counts[priority] += 1
    row("pictures of layouts", counts, 0)
    print("armatures %d, movements %d, layout nodes %d, English texts given %d of %d" % (
        sum(len(s["armatures"]) for s in data["skeletons"]),
        sum(len(a["movements"]) for s in data["skeletons"] for a in s["armatures"]),
        sum(len(v["nodes"]) for v in data["layouts"]),
        sum(t["english"] is not None for t in data["texts"]), len(data["texts"])))


def main():
    data = load()
    if not errors:
        check_references(data)
        check_homes(data)
        report(data, check_layouts(data))
    for line in errors:
        print("error:", line)
    print("%d errors" % len(errors))
    return 1 if errors else 0


if __name__ == "__main__":
    sys.exit(main())
