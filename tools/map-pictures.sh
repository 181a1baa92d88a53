#!/usr/bin/env bash
# Takes the pictures of maps for the preloader, each from its level's camera: tools/map-pictures.sh toybox tilt
set -euo pipefail
root=$(cd "$(dirname "$0")/.." && pwd)
for map in "$@"; do
  "$root/play" --map "$map" --size 640x360 --render "samples: 4" --shot "$root/content/sprites/map/$map.png@9"
done
