# The steps that run, phone, check, bench and playtest share. They source this file, which also brings them to the
# project's folder. A step that fails ends the caller with one line that says what to do. To --help a caller answers
# with the comment at its head.
set -euo pipefail
if [ "${1:-}" = --help ] || [ "${1:-}" = -h ]; then
  sed -n '2,/^[^#]/s/^# \?//p' "$0"
  exit
fi
callersFolder=$PWD
cd "$(dirname "${BASH_SOURCE[0]}")/.."

# The memory checks cost less this way, and still tell where a block was taken and whether it is used after its end.
export ASAN_OPTIONS=malloc_context_size=10:quarantine_size_mb=16:allocator_release_to_os_interval_ms=-1:max_uar_stack_size_log=17

Fail() {
  echo "$(basename "$0"): $*" >&2
  exit 1
}

# Lets one caller at a time pass with this folder; the lock ends with Unlock or with the caller.
Lock() {
  exec 9<"$1"
  flock -n 9 || { echo "waiting for another call that uses $1"; flock 9; }
}
Unlock() { exec 9<&-; }

MissingPackages() {  # of our list and those named
  comm -13 <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' 2>/dev/null | sed -n 's/^installed //p' | sort -u) \
           <(sort -u tools/packages.txt "$@")
}

AptInstall() {
  DEBIAN_FRONTEND=noninteractive \
    apt-get install -y --no-install-recommends -o DPkg::Lock::Timeout=600 "$@" </dev/null
}

InstallPackages() {  # [LIST...]
  [ -n "$(MissingPackages "$@")" ] || return 0
  [ "$(id -u)" = 0 ] || Fail "needs some packages first: sudo apt-get install" $(MissingPackages "$@")
  Lock /var/lib/dpkg
  local missing log=build/install.log
  missing=$(MissingPackages "$@")
  if [ -n "$missing" ]; then
    echo "installing, once, for some minutes:" $missing
    mkdir -p build
    # Package lists are fetched only if there are none yet or if they are too old to install from.
    AptInstall $missing >"$log" 2>&1 || { apt-get update; AptInstall $missing; } >"$log" 2>&1 ||
      { tail -n 5 "$log" >&2; Fail "could not install the packages, see $log"; }
  fi
  Unlock
}

# Build release|check|page-program PROGRAM...: builds in a folder of its own, and keeps it locked. `check` finds memory
# faults, `page-program` is for browsers.
Build() {
  local folder=build/$1 quiet= option
  case $1 in
    release) option=-DSANITIZE=OFF ;;
    check) option=-DSANITIZE=ON ;;
    page-program) option=-DCMAKE_TOOLCHAIN_FILE=$PWD/tools/page/toolchain.cmake ;;
  esac
  mkdir -p "$folder" 2>/dev/null && [ -w "$folder" ] || Fail "can't write to $folder; did root make it? sudo chown -R $(id -un) '$PWD/build'"
  Lock "$folder"
  [ -t 1 ] || quiet=--quiet
  # A copied checkout brings a build folder that still belongs to the old place.
  if ! grep -qsx "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$folder/CMakeCache.txt" || [ ! -e "$folder/build.ninja" ]; then
    cmake --fresh -G Ninja -B "$folder" "$option" >"$folder/configure.log" 2>&1 ||
      { grep -A 8 "CMake Error" "$folder/configure.log" >&2; Fail "could not prepare the build, see $folder/configure.log"; }
  fi
  # An upgraded package brings headers that are older than what was precompiled from their forerunners.
  find "$folder" -name '*.pch' ! -newer "$(ls -t /var/lib/dpkg/info/*-dev*.list | sed -n 1p)" -delete
  cmake --build "$folder" --target "${@:2}" -- $quiet || Fail "does not build, see the errors above"
}
