#!/usr/bin/env bash
# Takes the pictures of maps for the preloader, each from its level's camera: tools/map-pictures.sh toybox last-train@6.9
# A picture is taken after 9 seconds unless told.
set -euo pipefail
root=$(cd "$(dirname "$0")/.." && pwd)
for word in "$@"; do
  [[ $word == *@* ]] || word=$word@9
  map=${word%@*}
  "$root/play" --map "$map" --size 640x360 --render "samples: 4" --shot "$root/content/sprites/map/$map.png@${word#*@}"
done
