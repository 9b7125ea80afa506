#!/usr/bin/env python3
"""Checks the configuration documents beside this file against their keys in ../inventory/config.json.

  make.py           lists the faults
  make.py FOLDER    and, when there is none, writes the documents for the packer"""
import sys
from pathlib import Path

sys.path.append(str(Path(__file__).resolve().parent.parent))
from making import CONTENT, compact, hand_over, listed, load


def members(value):
    return list(value.values()) if isinstance(value, dict) else value


def lacks(record, steps):
    """Whether a key such as prizes.{index}.id or locations[].to is missing anywhere."""
    if not steps:
        return False
    step, *rest = steps
    if step.startswith('{'):
        return any(lacks(member, rest) for member in members(record))
    key = step.removesuffix('[]')
    if not isinstance(record, dict) or key not in record:
        return True
    return any(lacks(value, rest) for value in (record[key] if step.endswith('[]') else [record[key]]))


def faults(document, entry):
    known = {key['key'].split('.')[0].removesuffix('[]') for key in entry['keys']}
    for record in [document] if entry['form'] == 'object' else members(document):
        where = f'record {record["id"]}: ' if 'id' in record else ''
        yield from (f'{where}the game knows no {key}' for key in sorted(set(record) - known))
        yield from (f'{where}no {key["key"]}' for key in entry['keys'] if key['required'] and lacks(record, key['key'].split('.')))
    if entry['form'].startswith('object keyed'):
        yield from (f'record {key} has another id' for key, record in document.items() if str(record.get('id', key)) != key)


def main(folder=None):
    entries = {Path(entry['file']).name: entry for entry in listed('config')}
    wrong, files = [], {}
    for file in sorted((CONTENT / 'config').glob('*.json')):
        if entry := entries.get(file.name):
            document = load(file)
            wrong += [f'{file.name}: {fault}' for fault in faults(document, entry)]
            files[entry['file']] = compact(document)
        else:
            wrong.append(f'{file.name} is not in the inventory')
    if wrong:
        return '\n'.join(wrong)
    if folder:
        hand_over(folder, files)


if __name__ == '__main__':
    sys.exit(__doc__ if sys.argv[-1].startswith('-') else main(*sys.argv[1:]))
