#!/usr/bin/python3
"""Types tasks as a quick accountant does, while the program stands still now and then, and compares what is stored.

    scripts/type_in_standstills.py [--only WORD] [PROGRAM]

For each task that goes wrong it says what she typed and what is stored.

On a slow share the program stands still for half a second, and she types on. No key may then be lost, doubled, or go
elsewhere. Tests without a display see nothing of it, because it is X11 that keeps her keys and clicks meanwhile.
"""
import os
import re
import signal
import subprocess
import time

import dbfread

from running_program import Atspi, Failed, GLib, options, parts, running, wait

SPEED = 55  # milliseconds from key to key
STANDSTILL = 0.6  # seconds at least
MOMENT = 0.003
LIMIT = 10  # seconds until all is stored

KEYS = {"\r": "Return", "\t": "Tab", " ": "space", ".": "period", "/": "slash"}


def keys_of(text):
    """Their names for xdotool. Those that are no letters stand in braces: {Alt+S}."""
    found = re.findall(r"\{(.+?)\}|(.)", text, re.DOTALL)
    return [re.sub(r"\b[A-Z]$", lambda key: key[0].lower(), named) or KEYS.get(key, key) for named, key in found]


class Accountant:
    def __init__(self, program):
        self.program = program

    def types(self, text):
        """The program stands still while she types what is in brackets. At a | there it gets on for a moment."""
        process = self.program.process.pid
        for part in re.split(r"([\[\]|])", text):
            if part == "[":
                self.program.main.get_name()  # it has got what was typed before
                os.kill(process, signal.SIGSTOP)
                begun = time.monotonic()
            elif part == "]":
                time.sleep(max(0.0, begun + STANDSTILL - time.monotonic()))
                os.kill(process, signal.SIGCONT)
            elif part == "|":
                os.kill(process, signal.SIGCONT)
                time.sleep(MOMENT)
                os.kill(process, signal.SIGSTOP)
            elif part:
                self.program.keys(*keys_of(part), delay=SPEED)

    def clicks_until_something_happens(self, caption):
        """On a button, in a standstill, and too slowly for double clicks."""
        buttons = parts(self.program.windows()[-1], "push button")
        place = next(b for b in buttons if b.get_name() == caption).get_extents(Atspi.CoordType.SCREEN)
        middle = [str(place.x + place.width // 2), str(place.y + place.height // 2)]
        os.kill(self.program.process.pid, signal.SIGSTOP)
        clicks = ["click", "--repeat", "3", "--delay", "500", "1"]
        subprocess.run(["xdotool", "mousemove", *middle, *clicks], check=True)
        os.kill(self.program.process.pid, signal.SIGCONT)

    def sees(self, title):
        wait(f"{title} does not open.", lambda: self.program.titles()[-1:] == [title], LIMIT)

    def rows(self, table, *fields):
        rows = dbfread.DBF(self.program.home / f"ZRVDATA/ABC.{table}", ignore_missing_memofile=True)
        return [tuple(row[field] for field in fields) for row in rows]

    def finds(self, typed, stored):
        """Waits until the client holds what she has typed."""
        try:
            wait("", lambda: stored() == typed, LIMIT)
        except Failed:
            raise Failed(f"She typed {typed}, and stored is {stored()}.") from None


# --- Her tasks, each from the main window.


def enters_a_disbursement(her):
    """The line is typed while the program catches up."""
    before = len(her.rows("B4", "HTNO"))
    her.types("{Alt+T}d{Alt+A}5500\r\rABC Wheels\r55.25\r\r[4001\r\r\r\r{Alt+C}]")
    her.finds([("5500", "ABC Wheels", 55.25)], lambda: her.rows("B4", "REFNO", "PAYEE", "AMT")[before:])
    her.finds([("1001", -55.25), ("4001", 55.25)], lambda: her.rows("B5", "ACNO", "AMT")[-2:])


def chooses_in_a_standstill(her):
    """A command, and text for its screen while the program catches up, whatever it is at when a letter comes."""
    before = len(her.rows("B4", "HTNO"))
    references = [str(5000 + before + number) for number in range(4)]
    her.types("{Alt+T}r")
    for reference in references:
        her.sees("Cash Receipts")
        header = "|".join(reference + "\r\rABC Wheels")
        her.types("[{Alt+C}{Alt+T}r{Alt+A}|" + header + "]\r5\r\r4001\r\r\r\r")
    headers = [(reference, "ABC Wheels", 5) for reference in references]
    her.finds(headers, lambda: her.rows("B4", "REFNO", "PAYEE", "AMT")[before:])


def adds_accounts(her):
    """Each with the beginning of its type."""
    before = len(her.rows("B2", "ACNO"))
    her.types("{Alt+A}a" + "".join("{Alt+A}%s\rFuel\r[Exp]{Alt+S}" % number for number in (6201, 6202)))
    typed = [(number, "Fuel", "Expenses - Operating") for number in ("6201", "6202")]
    her.finds(typed, lambda: her.rows("B2", "ACNO", "ACNA", "ACTYPE")[before:])


def enters_balances(her):
    """Her answer comes before the question."""
    her.types("{Alt+A}q2000\t\t500\t\t[{Alt+D}y]{Alt+T}r{Alt+A}Ann")
    her.finds([("1001", 2000), ("1002", 500)], lambda: her.rows("B2", "ACNO", "BB1")[:2])


def uses_a_reference_again(her):
    """She knows what will be asked."""
    before = len(her.rows("B4", "HTNO"))
    her.types("{Alt+T}r{Alt+A}101[\ry\rABC Wheels\r123456.78]\r\r4001\r\r\r\r")
    her.finds([("101", "ABC Wheels", 123456.78)], lambda: her.rows("B4", "REFNO", "PAYEE", "AMT")[before:])


def saves_impatiently(her):
    """That stores one entry, and no blank ones."""
    before = len(her.rows("B4", "HTNO"))
    keys = "%s\r\rABC Wheels\r55.25\r\r4001\r\r\r"
    her.types("{Alt+T}r{Alt+A}" + keys % 6001)
    her.clicks_until_something_happens("Save & New")
    her.types(keys % 6002 + "{Alt+S}")
    headers = [(reference, "ABC Wheels", 55.25) for reference in ("6001", "6002")]
    her.finds(headers, lambda: her.rows("B4", "REFNO", "PAYEE", "AMT")[before:])


TASKS = {
    "Receipts, standstill at the menu": chooses_in_a_standstill,
    "Disbursement, standstill in its line": enters_a_disbursement,
    "Used reference, its question answered in a standstill": uses_a_reference_again,
    "Clicks on Save & New, until something happens": saves_impatiently,
    "Accounts, standstill within their type": adds_accounts,
    "Quick Entry, standstill at its question": enters_balances,
}


def main():
    given = options(__doc__).parse_args()
    chosen = {name: task for name, task in TASKS.items() if given.only.lower() in name.lower()}
    with running(given.program) as program:
        program.start()
        for name, task in chosen.items():
            try:
                task(Accountant(program))
                program.leave(lambda: not program.titles())
            except (Failed, GLib.Error) as why:
                program.fail(name, why)
                program.start_anew()
    print(f"Typed in standstills and stored as typed: {len(chosen)} tasks")


main()
