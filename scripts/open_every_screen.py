#!/usr/bin/python3
"""Opens and closes every command of the menu, and every screen and program that support can name.

    scripts/open_every_screen.py [--only WORD] [--pictures FOLDER] [PROGRAM]

The program (build/ZRV) runs as its users have it, on a display, a profile and a message bus of its own. Real keys
go in, and what it tells a screen reader comes out. The lists come from its menu and from its support console, so
that a new command is opened, too. Each has to show a window whose title fits it, the keys have to close that again,
and nothing may be written to the error log. --pictures needs ImageMagick.
"""
import pathlib
import re
import subprocess
import time

from running_program import Atspi, Failed, GLib, children, has, options, parts, running, wait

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
            self.program.fail(name, "The program has ended." if program.has_ended() else why)

    def take_picture(self, name):
        if self.pictures:
            time.sleep(0.3)
            file = self.pictures / (re.sub(r"\W+", "_", name) + ".png")
            subprocess.run(["import", "-window", "root", file], check=True)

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
            self.program.fail(name, why)


def main():
    arguments = options(__doc__)
    arguments.add_argument("--pictures", type=pathlib.Path, metavar="FOLDER")
    given = arguments.parse_args()
    with running(given.program) as program:
        check = Check(program, given.only, given.pictures)
        program.start()
        commands, names = check.every_command(), check.every_name()
        check.both_ends()
    print(f"Opened and closed by keys: {commands} commands of the menu and {names} screens by their names")


main()
