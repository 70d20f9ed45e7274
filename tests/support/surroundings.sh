# Sourced by what runs a test: gives it surroundings of its own, so that nothing matters that the player who
# starts the tests has set, such as a language, fonts, an input method or a proxy. $work is its home folder.
for name in $(compgen -e); do
  case $name in
    PATH | TMPDIR | GTEST_* | *SAN_OPTIONS) ;;
    *) unset "$name" ;;
  esac
done
work=$(mktemp -d)
trap 'kill $(jobs -p) 2>/dev/null || true; wait 2>/dev/null || true; rm -rf "$work"' EXIT
# Without an address, a session bus would be looked for and even started.
export HOME=$work XDG_RUNTIME_DIR=$work LC_ALL=C.UTF-8 DBUS_SESSION_BUS_ADDRESS=disabled:
