#!/usr/bin/python3
"""Opens and closes every command of the menu, and every screen and program that support can name.

    scripts/open_every_screen.py [--only WORD] [--pictures FOLDER] [PROGRAM]

The program (build/ZRV) runs as its users have it, on a display, a profile and a message bus of its own. Real keys
go in, and what it tells a screen reader comes out. The lists come from its menu and from its support console, so
that a new command is opened, too. Each has to show a window whose title fits it, the keys have to close that again,
and nothing may be written to the error log. --pictures needs ImageMagick.
"""
import argparse
import os
import pathlib
import re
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

# How a title begins that has no word in common with the command, or a message that rightly comes in a screen's place.
TITLES = {
    "Open": "Zorvane File Listing",
    "filelist": "Zorvane File Listing",
    "Add / Edit": "Groups",
    "Add / Edit Accounts": "ABC Custom Wheels, Inc.",
    "Visual Trial Balance": "ABC Custom Wheels, Inc.",
    "chart_of_accounts": "ABC Custom Wheels, Inc.",
    "FILE_ACCOUNT_ADD_EDIT": "ABC Custom Wheels, Inc.",
    "FILE_ACCOUNT_ADD_EDIT_GRID": "ABC Custom Wheels, Inc.",
    "file_account_add_edit_v3": "ABC Custom Wheels, Inc.",
    "View Archives": "NO ARCHIVED FILES FOUND!",
    "FILE_ARCLIST": "NO ARCHIVED FILES FOUND!",
    "Reset for New Year": "CAUTION ... DID YOU BACKUP YOUR FILE?",
    "HOUSEKEEPING_RESET_NEW_YR": "CAUTION ... DID YOU BACKUP YOUR FILE?",
    "UnReset to Prior Year": "UNRESET FILE NOT FOUND!",
    "HOUSEKEEPING_UNRESET_PRIOR_YR": "UNRESET FILE NOT FOUND!",
    "Account Documents - Locate Missing Documents": "NO INVALID DOCUMENTS",
    "HOUSEKEEPING_FIX_DOC_PATHS": "NO INVALID DOCUMENTS",
    "Account Documents - Update Document Paths": "NO DOCUMENTS TO UPDATE",
    "HOUSEKEEPING_FIX_DOC_PATHS_BATCH": "NO DOCUMENTS TO UPDATE",
    "blank_form_data_entry_add_edit": "Accounts",
    "blank_form_data_entry_ok_cancel": "Company",
    "blank_form_data_entry_w_grid": "Journals",
    "blank_form_no_data": "Dates",
    "CFG_WIZARD_SMTP": "Internet Email Settings",
    "ERRORLOG_FORM": "No error has been logged.",
    "FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT": "Year End Dates Do Not Match",
    "FILE_ACCOUNT_ADD_EDIT_GRID_DETAILS": "1001 - Cash in Bank",
    "FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS": "Adjusted Journal Entries",
    "EMAIL_SEND": "SETUP SMTP ADDRESS?",
    "GEN_REPORT_PTF": "Print to File Options",
    "password_setup": "PASSWORD INFORMATION!",
    "RPT_EMAIL_REPORTS": "UNABLE TO EMAIL",
    "startup": "N e w   A p p l i c a t i o n",
    "xls_to_dbf": "Convert",
}
# What support has to say behind a name, by what the console misses.
ARGUMENTS = {
    "an account number": "1001",
    "the code of a journal": "01",
    "the code of a journal for receipts": "02",
    "the code of a journal for disbursements": "03",
    "the error's number": "1",
    "the page, 1 to 3": "1",
    "COA_ADD_EDIT or COA_GRID": "COA_GRID",
    "ADD or EDIT": "ADD",
    "the client file": "ABC",
    "the existing account": "1001",
    "the imported account": "1002",
    "the current path": "/old",
    "the new path": "/new",
    "the listed file's year end": "12/31/24",
    "the listed file": "ABC",
    "the primary file's year end": "12/31/23",
}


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


def words(text):
    return set(re.findall("[A-Z]{3,}", text.upper().replace("RPT", "REPORT"))) - {"FILE", "FOR"}


def fits(title, name):
    """Names shorten their words: ADJ opens the Adjustment."""
    if name in TITLES:
        return title.startswith(TITLES[name])
    is_message = title.isupper() and not title.endswith("?")
    return not is_message and any(
        long.startswith(short[:4]) for a in words(title) for b in words(name) for long, short in ((a, b), (b, a))
    )


class Program:
    def __init__(self, program, home):
        self.program, self.home, self.started = program, home, []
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

    def keys(self, *keys):
        subprocess.run(["xdotool", "key", "--delay", "2", *keys], check=True)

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
            has_changed = lambda: is_back() or self.titles() != titles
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


class Console:
    """Support's own, behind F4 in System Information."""

    def __init__(self, program):
        self.program = program
        program.choose(next(way for way in program.commands() if way[-1].get_name() == "System Information"))
        wait("System Information does not open.", lambda: program.titles() == ["System Information"])
        program.keys("F4")
        wait("The support console does not open.", self.is_shown)
        self.output, self.line = parts(program.windows()[0], "text")

    def is_shown(self):
        return self.program.titles() == ["Special Support Services"]

    def type(self, line):
        wait("The cursor is not in the support console.", lambda: has(self.line, "FOCUSED"))
        self.said = Atspi.Text.get_character_count(self.output)
        subprocess.run(["xdotool", "type", "--delay", "2", line], check=True)
        self.program.keys("Return")

    def answer(self):
        """What it says to the last line; nothing before that has come to its end."""
        said = Atspi.Text.get_text(self.output, self.said, -1)
        return said.strip() if "Last command: " in said and self.is_shown() else None

    def do(self, name):
        """With arguments, when it misses some."""
        given = []
        while True:
            self.type(f"do {name.lower()}" + (" with " + ", ".join(given) if given else ""))
            wait("Nothing opens.", lambda: self.answer() or (self.program.titles() and not self.is_shown()))
            missing = re.match(r"Argument \d is missing: (.*)\.", self.answer() or "")
            if not missing:
                return
            kind = next((f" for {kind}" for kind in ("receipts", "disbursements") if kind[:4].upper() in name), "")
            argument = ARGUMENTS.get(missing[1] + kind, ARGUMENTS.get(missing[1]))
            if not argument:
                raise Failed(f"It needs {missing[1]}: add one to ARGUMENTS.")
            given.append(argument)

    def names(self):
        self.type("help")
        return wait("HELP is not answered.", self.answer).partition("\n")[0].partition(":  ")[2].split(", ")


class Check:
    def __init__(self, program, only, pictures):
        self.program, self.only, self.pictures = program, only, pictures
        self.failures = []

    def step(self, name, ask, is_back, answer=lambda: None):
        """Asks for a screen and closes it; the console also answers that there is none."""
        program = self.program
        try:
            logged, noted, before = program.logged(), len(program.opened_outside()), program.titles()
            ask()

            def opened():
                return program.opened_outside()[noted:] or [title for title in program.titles() if title not in before]

            wait("Nothing opens.", lambda: opened() or answer())
            seen = opened()
            self.take_picture(name)
            is_outside = len(program.opened_outside()) > noted
            program.leave(is_back)
            if not seen and name in TITLES:
                seen = [answer()]
            if not is_outside and not any(fits(title, name.split(" > ")[-1]) for title in seen):
                raise Failed(f"It opens {', '.join(seen) or 'nothing'}.  {answer() or ''}")
            if program.logged() != logged:
                raise Failed("It leaves a row in the error log.")
        except (Failed, GLib.Error) as why:
            self.fail(name, "The program has ended." if program.has_ended() else why)

    def fail(self, name, why):
        self.failures.append(name)
        print(f"{name}: {why}\n    On the screen: {self.on_screen()}", flush=True)

    def take_picture(self, name):
        if self.pictures:
            time.sleep(0.3)
            file = self.pictures / (re.sub(r"\W+", "_", name) + ".png")
            subprocess.run(["import", "-window", "root", file], check=True)

    def on_screen(self):
        def said(part):
            is_text = part.get_role_name() == "text"
            return part.get_name() or (Atspi.Text.get_text(part, 0, 400) if is_text else "")

        def description(window):
            texts = [said(part) for role in ("label", "text", "push button") for part in parts(window, role)]
            return f"{window.get_name()}: {' | '.join(filter(None, texts))}"

        try:
            return "; ".join(description(window) for window in self.program.windows()) or "no other window"
        except GLib.Error:
            return "nothing"

    def every_command(self):
        ways = self.program.commands()
        names = [" > ".join(bar.get_name() for bar in way).partition("\t")[0] for way in ways]
        chosen = [n for n, name in enumerate(names) if self.only.lower() in name.lower() and name != "File > Exit"]
        for n in chosen:
            self.step(names[n], lambda: self.program.choose(ways[n]), lambda: not self.program.titles())
            if self.program.has_ended() or self.program.titles():
                self.program.start_anew()
                ways = self.program.commands()
        return len(chosen)

    def every_name(self):
        console = Console(self.program)
        names = [name for name in console.names() if self.only.lower() in name.lower()]
        for name in names:
            self.step(name, lambda: console.do(name), console.answer, console.answer)
            if self.program.has_ended() or not console.answer():
                self.program.start_anew()
                console = Console(self.program)
        console.type("exit")
        self.program.leave(lambda: not self.program.titles())
        return len(names)

    def both_ends(self):
        """File > Exit, and the system's request; what the first leaves must let it start again."""
        program = self.program
        exit_bar = next(way for way in program.commands() if way[-1].get_name() == "Exit")
        self.end("File > Exit", lambda: program.choose(exit_bar))
        program.start_anew()
        self.end("SIGTERM", program.process.terminate)

    def end(self, name, ask):
        try:
            ask()
            wait("The program does not end.", self.program.has_ended)
            if self.program.process.returncode != 0:
                raise Failed(f"The program ends with {self.program.process.returncode}.")
        except Failed as why:
            self.fail(name, why)


def main():
    options = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    built = pathlib.Path(__file__).parents[1] / "build/ZRV"
    options.add_argument("program", nargs="?", default=built, type=pathlib.Path, metavar="PROGRAM")
    options.add_argument("--only", default="", metavar="WORD")
    options.add_argument("--pictures", type=pathlib.Path, metavar="FOLDER")
    given = options.parse_args()
    signal.signal(signal.SIGTERM, lambda *_: sys.exit("It was ended."))  # not without ending what it has started
    with tempfile.TemporaryDirectory() as home:
        program = Program(given.program.resolve(), pathlib.Path(home))
        check = Check(program, given.only, given.pictures)
        try:
            program.start()
            commands, names = check.every_command(), check.every_name()
            check.both_ends()
        except Failed as why:
            check.fail("The program", why)
            print((program.home / "said").read_text(errors="replace")[-2000:])
        finally:
            program.end_all()
        if rows := program.logged():
            check.fail("The error log", f"It has {rows} rows.")
    if check.failures:
        sys.exit(f"{len(check.failures)} failed: {', '.join(check.failures)}")
    print(f"Opened and closed by keys: {commands} commands of the menu and {names} screens by their names")


main()
