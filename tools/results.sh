# Sourced by ./test: runs test programs and adds up their results. Whatever is not a clear success counts as a failure.
passed=0 failed=0 skipped=0

count_failure() {
  echo "$1: failed, $2"
  failed=$((failed + 1))
}

# run_tests NAME PROGRAM [ARGUMENTS]: the result is the exit code, which count_tests wants to know.
run_tests() {
  local name=$1 program=$2
  shift 2
  [[ -x "$program" ]] || program+=.exe
  "$program" -noColor "$@" >"$logs/$name.log" 2>&1
}

# count_tests NAME EXIT_CODE
count_tests() {
  local name=$1 code=$2 log="$logs/$1.log"
  ((code != 127)) || { count_failure "$name" "it was not built; is it in Pexa.slnx?"; return; }

  local summary='Total: ([0-9]+), Errors: ([0-9]+), Failed: ([0-9]+), Skipped: ([0-9]+), Not Run: ([0-9]+)'
  if [[ $(grep -E 'Total: [0-9]+' "$log" | tail -n 1) =~ $summary ]]; then
    local bad=$((BASH_REMATCH[2] + BASH_REMATCH[3])) left=$((BASH_REMATCH[4] + BASH_REMATCH[5]))
    local good=$((BASH_REMATCH[1] - BASH_REMATCH[3] - left))
    passed=$((passed + good)) failed=$((failed + bad)) skipped=$((skipped + left))
    echo "$name: $good passed, $bad failed$(skips $left)"
    ((code == 0 && bad == 0)) && return
    ((bad > 0)) || count_failure "$name" "it ended with exit code $code"
  else
    count_failure "$name" "it ran no test or ended early (exit code $code)"
  fi
  # What the tests log can bury a failure; without one, the end of the log tells of the crash.
  grep -F -A 30 '[FAIL]' "$log" || tail -n 200 "$log"
}

skips() { (($1 == 0)) || echo ", $1 skipped"; }

finish() {
  echo "$passed passed, $failed failed$(skips $skipped)"
  ((failed == 0 && passed > 0))
}
