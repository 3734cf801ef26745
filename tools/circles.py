#!/usr/bin/env python3
"""Holds the includes against the tree of folders in src/README.md, where each uses only those below it.

Prints every circle, every include that runs up, and every folder that the tree lacks; with --folders also who includes
whom.
"""
import collections
import os
import re
import sys

os.chdir(os.path.join(os.path.dirname(os.path.realpath(__file__)), "../src"))


def read(file):
    with open(file, encoding="utf-8") as source:
        return source.read()


# Folder -> folder -> the includes that make the arrow.
arrows = collections.defaultdict(lambda: collections.defaultdict(list))
folders = set()
for folder, _, files in os.walk("."):
    here = os.path.relpath(folder, ".")
    for file in [os.path.join(here, name) for name in files if name.endswith((".h", ".cpp", ".inc")) and here != "."]:
        folders.add(here)
        for target in re.findall(r'^\s*#\s*include\s+"([^"]+)"', read(file), re.M):
            there = os.path.dirname(target)
            if there != here and os.path.exists(target):
                arrows[here][there].append(f"{file} -> {target}")

# The tree: a line for each floor, and below it its rooms, two blanks further in or on the floor's own line.
line_of, floor = {}, ""
tree = re.search(r"^```\n(.*?)^```", read("README.md"), re.M | re.S)[1]
for number, line in enumerate(tree.splitlines()):
    names = re.findall(r"(?<![\w`/])(\w+)/(?!\w)", line)
    if not line.startswith(" "):
        floor = names.pop(0)
        line_of[floor] = number
    for name in names:
        if os.path.isdir(f"{floor}/{name}"):
            line_of[f"{floor}/{name}"] = number


def runs_up(here, there):
    if os.path.dirname(here) == there or os.path.dirname(there) == here:
        return False  # a floor's own files may be its rooms' ground or their roof
    return here in line_of and there in line_of and line_of[there] <= line_of[here]


def circles(graph):
    """Groups of folders that reach one another (Tarjan)."""
    index, low, stack, found = {}, {}, [], []

    def visit(node):
        index[node] = low[node] = len(index)
        stack.append(node)
        for other in list(graph.get(node, ())):
            if other not in index:
                visit(other)
                low[node] = min(low[node], low[other])
            elif other in stack:
                low[node] = min(low[node], index[other])
        if low[node] == index[node]:
            group = stack[stack.index(node):]
            del stack[stack.index(node):]
            if len(group) > 1:
                found.append(sorted(group))

    for node in list(graph):
        if node not in index:
            visit(node)
    return found


if "--folders" in sys.argv:
    for here in sorted(arrows):
        print(here, "->", ", ".join(f"{there} ({len(arrows[here][there])})" for there in sorted(arrows[here])))

found = circles(arrows)
for group in found:
    print("circle:", ", ".join(group))
    for here in group:
        for there in group:
            for arrow in arrows[here].get(there, []):
                print("   ", arrow)
up = [arrow for here in sorted(arrows) for there in sorted(arrows[here]) if runs_up(here, there)
      for arrow in arrows[here][there]]
for arrow in up:
    print("up:", arrow)
lacking = sorted(folders - set(line_of))
for folder in lacking:
    print("not in the tree of src/README.md:", folder)
sys.exit(bool(found or up or lacking))
