"""The released program as its users have it, on a display, a profile and a message bus of its own.

Real keys go in, and what it tells a screen reader comes out. Both checks at the end of .ci/run use it:

    with running(path) as program:
        program.start()
        program.keys("alt+t", "r")
        wait("The receipts do not open.", lambda: program.titles() == ["Cash Receipts"])
"""
import argparse
import contextlib
import os
import pathlib
import signal
import struct
import subprocess
import sys
import tempfile
import time

import gi

gi.require_version("Atspi", "2.0")
from gi.repository import Atspi, GLib

LIMIT = 60  # seconds for each thing that is waited for


class Failed(Exception):
    pass


def wait(what_is_wrong, condition, limit=LIMIT):
    """Until the condition holds; answers what it gave."""
    end = time.monotonic() + limit
    while True:
        try:
            if answer := condition():
                return answer
        except GLib.Error:  # what was looked at has just gone
            pass
        if time.monotonic() > end:
            raise Failed(what_is_wrong)
        time.sleep(0.02)


def steadily(read):
    """What it reads once nothing goes away meanwhile."""
    return wait("What is on the screen cannot be read.", lambda: (read(),))[0]


def has(part, state):
    return part.get_state_set().contains(getattr(Atspi.StateType, state))


def children(part):
    if not part:
        return []
    return [child for n in range(part.get_child_count()) if (child := part.get_child_at_index(n))]


def parts(window, role):
    """Those that show, in the order of the screen; lists are not looked through."""
    for child in children(window):
        if has(child, "SHOWING"):
            if child.get_role_name() == role:
                yield child
            if child.get_role_name() not in ("table", "tree", "list"):
                yield from parts(child, role)


class Program:
    def __init__(self, program, home):
        self.program, self.home, self.started, self.failures = program, home, [], []
        self.root = self.main = self.desk = None  # what a screen reader finds
        self.settings = home / "AppData/Local/ZRV06"
        self.noted = home / "opened"
        self.noted.touch()
        stand_ins = home / "bin"
        stand_ins.mkdir()
        for name, work in {"xdg-open": f'echo "$1" >>"{self.noted}"', "xdg-mime": "echo any.desktop"}.items():
            (stand_ins / name).write_text(f"#!/bin/sh\n{work}\n")
            (stand_ins / name).chmod(0o755)
        (home / "run").mkdir(mode=0o700)
        for name in ("WAYLAND_DISPLAY", "XAUTHORITY", "ZRV_DEVELOPMENT", "QT_SCALE_FACTOR"):
            os.environ.pop(name, None)
        os.environ |= {
            "HOME": str(home),
            "USERPROFILE": str(home),
            "ALLUSERSPROFILE": str(home),
            "XDG_RUNTIME_DIR": str(home / "run"),
            "PATH": f"{stand_ins}:{os.environ['PATH']}",
            "LC_ALL": "C.UTF-8",
            "QT_QPA_PLATFORM": "xcb",
            "QT_LINUX_ACCESSIBILITY_ALWAYS_ON": "1",
            "CUPS_SERVER": str(home / "none"),  # no paper is used up
        }

    def start(self):
        display = self.run_and_read("Xvfb", "-displayfd", "1", "-screen", "0", "1366x768x24", "-nolisten", "tcp")
        os.environ["DISPLAY"] = ":" + display
        self.run("openbox", "--sm-disable")
        bus = self.run_and_read("dbus-daemon", "--session", "--print-address=1", "--nofork")
        os.environ["DBUS_SESSION_BUS_ADDRESS"] = bus
        self.start_program()

    def start_program(self):
        self.process = self.run(self.program)
        self.root = wait("The program does not start.", self.find_root)
        panes = lambda: [(window, pane) for window in children(self.root) for pane in parts(window, "layered pane")]
        [(self.main, self.desk)] = wait("There is no main window.", panes)
        is_ready = lambda: "ABC" in self.main.get_name() and has(self.main, "ACTIVE") and not self.windows()
        wait("It does not open the sample client.", is_ready)

    def has_ended(self):
        return self.process.poll() is not None

    def start_anew(self):
        if not self.has_ended():
            os.killpg(self.process.pid, signal.SIGKILL)
        self.process.wait()
        (self.settings / "ERROR.MEM").unlink(missing_ok=True)  # it would begin with the fault that is known here
        self.start_program()

    def run(self, *command, stdout=None):
        with open(self.home / "said", "ab") as said:
            process = subprocess.Popen(
                command,
                cwd=self.home,
                stdin=subprocess.DEVNULL,
                stdout=stdout or said,
                stderr=said,
                start_new_session=True,
            )
        self.started.append(process)
        return process

    def run_and_read(self, *command):
        """The line with which it says that it is ready."""
        return self.run(*command, stdout=subprocess.PIPE).stdout.readline().decode().strip()

    def end_all(self):
        for process in reversed(self.started):
            try:
                os.killpg(process.pid, signal.SIGKILL)
            except ProcessLookupError:
                pass
            process.wait()

    def find_root(self):
        if self.process.poll() is not None:
            raise Failed(f"The program ended at its start with {self.process.returncode}.")
        for application in children(Atspi.get_desktop(0)):
            if application.get_process_id() == self.process.pid and application.get_child_count():
                application.set_cache_mask(Atspi.Cache.NONE)
                return application
        return None

    def windows(self):
        """The screens on its desk, and the windows beside the main one; the newest come last."""
        return [w for w in children(self.desk) + children(self.root) if w != self.main and has(w, "SHOWING")]

    def titles(self):
        return steadily(lambda: [window.get_name() for window in self.windows()])

    def opened_outside(self):
        return self.noted.read_text().splitlines()

    def keys(self, *keys, delay=2):
        subprocess.run(["xdotool", "key", "--delay", str(delay), *keys], check=True)

    def logged(self):
        """How many faults the error log has; a crash leaves a note for it."""
        logs = [log.read_bytes() for name in ("DBF", "BAK") for log in self.settings.glob("ERRORLOG." + name)]
        return sum(struct.unpack_from("<I", log, 4)[0] for log in logs) + len(list(self.settings.rglob("CRASH.TXT")))

    def commands(self):
        """The pads and bars of the running menu that lead to each command."""

        def below(way):
            menus = [menu for menu in children(way[-1]) if menu.get_role_name() == "popup menu"]
            bars = [bar for menu in menus for bar in children(menu) if bar.get_role_name() == "menu item"]
            return [end for bar in bars for end in below([*way, bar])] if menus else [way]

        return [way for pad in children(next(parts(self.main, "menu bar"))) for way in below([pad])]

    def choose(self, way):
        self.keys(way[0].get_key_binding(0).lower())
        for menu, bar in zip(way, way[1:]):
            if menu is not way[0]:
                self.keys("Right")
            shown = children(menu)[0]
            wait(f"The menu {menu.get_name()} does not open.", lambda: has(shown, "SHOWING"))
            bars = [b for b in children(shown) if b.get_role_name() == "menu item" and has(b, "ENABLED")]
            if bar not in bars:
                raise Failed("It is disabled in the menu.")
            if bar != bars[0]:
                self.keys(*["Down"] * bars.index(bar))
            wait("The arrow keys do not reach it in the menu.", lambda: has(bar, "FOCUSED"))
        self.keys("Return")

    def leave(self, is_back):
        """Closes by keys alone whatever has opened, and answers No to what is asked on the way."""

        def what_is_left():
            titles = self.titles()
            return [None] if is_back() else titles

        for _ in range(8):
            # Between two windows there may be none for a moment.
            titles = wait("Its keys close more than it.", what_is_left)
            if titles == [None]:
                return
            before = self.buttons()  # that of an entry that is left becomes an Add
            has_changed = lambda: is_back() or self.titles() != titles or self.buttons() != before
            is_message = steadily(lambda: not set(self.windows()) <= set(children(self.desk)))
            buttons = self.buttons() if is_message else {}
            if titles[-1] == "Calculator":
                self.keys("F7")  # its Esc clears
            elif "No" in buttons:
                self.keys(buttons["Yes" if titles[-1].startswith("CANCEL") else "No"])
            else:
                self.keys("Escape")
                try:
                    wait("", has_changed, 1)
                    continue
                except Failed:  # only its buttons close it
                    buttons = self.buttons()
                    self.keys(next((buttons[name] for name in ("Cancel", "Close", "OK") if name in buttons), "Escape"))
            wait("Its keys do not close it.", has_changed)
        raise Failed("Its keys do not close it.")

    def buttons(self):
        """Of the newest window, with their access keys."""

        def keys():
            shown = self.windows()[-1:]
            enabled = [b for window in shown for b in parts(window, "push button") if has(b, "ENABLED")]
            return {button.get_name(): key.lower() for button in enabled if (key := button.get_key_binding(0))}

        return steadily(keys)

    def on_screen(self):
        """What its windows say, the newest first, for whoever reads of a failure."""

        def said(part):
            is_text = part.get_role_name() == "text"
            return part.get_name() or (Atspi.Text.get_text(part, 0, 400) if is_text else "")

        def description(window):
            texts = [said(part) for role in ("label", "text", "push button") for part in parts(window, role)]
            return f"{window.get_name()}: {' | '.join(filter(None, texts))}"

        try:
            return "; ".join(description(window) for window in reversed(self.windows()))[:400] or "no other window"
        except GLib.Error:
            return "nothing"

    def fail(self, name, why):
        self.failures.append(name)
        print(f"{name}: {why}\n    On the screen: {self.on_screen()}", flush=True)


def options(description):
    """What every check is told."""
    parser = argparse.ArgumentParser(description=description, formatter_class=argparse.RawDescriptionHelpFormatter)
    built = pathlib.Path(__file__).parents[1] / "build/ZRV"
    parser.add_argument("program", nargs="?", default=built, type=pathlib.Path, metavar="PROGRAM")
    parser.add_argument("--only", default="", metavar="WORD")
    return parser


@contextlib.contextmanager
def running(path):
    """Ends the program with all that it has started, and the check with 1 when anything has failed."""
    signal.signal(signal.SIGTERM, lambda *_: sys.exit("It was ended."))
    with tempfile.TemporaryDirectory() as home:
        program = Program(path.resolve(), pathlib.Path(home))
        try:
            yield program
        except Failed as why:
            program.fail("The program", why)
            print((program.home / "said").read_text(errors="replace")[-2000:])
        finally:
            program.end_all()
        if rows := program.logged():
            program.fail("The error log", f"It has {rows} rows.")
    if program.failures:
        sys.exit(f"{len(program.failures)} failed: {', '.join(program.failures)}")
