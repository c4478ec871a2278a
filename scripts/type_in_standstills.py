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

from running_program import Atspi, Failed, GLib, children, options, parts, running, steadily, wait

SPEED = 55  # milliseconds from key to key
STANDSTILL = 0.6  # seconds at least, unless a task says more
MOMENT = 0.003
LIMIT = 10  # seconds until all is stored

KEYS = {"\r": "Return", "\t": "Tab", " ": "space", ".": "period", "/": "slash"}


def keys_of(text):
    """Their names for xdotool. Those that are no letters stand in braces: {Alt+S}."""
    found = re.findall(r"\{(.+?)\}|(.)", text, re.DOTALL)
    return [re.sub(r"\b[A-Z]$", lambda key: key[0].lower(), named) or KEYS.get(key, key) for named, key in found]


def middle_of(control):
    place = control.get_extents(Atspi.CoordType.SCREEN)
    return [str(place.x + place.width // 2), str(place.y + place.height // 2)]


class Accountant:
    def __init__(self, program):
        self.program = program
        self.standstill = STANDSTILL

    def types(self, text):
        """The program stands still while she types what is in brackets. At a | there it gets on for a moment."""
        process = self.program.process.pid
        for part in re.split(r"([\[\]|])", text):
            if part == "[":
                self.program.main.get_name()  # it has got what was typed before
                os.kill(process, signal.SIGSTOP)
                begun = time.monotonic()
            elif part == "]":
                time.sleep(max(0.0, begun + self.standstill - time.monotonic()))
                os.kill(process, signal.SIGCONT)
            elif part == "|":
                os.kill(process, signal.SIGCONT)
                time.sleep(MOMENT)
                os.kill(process, signal.SIGSTOP)
            elif part:
                self.program.keys(*keys_of(part), delay=SPEED)

    def control(self, role, text):
        """The one in the newest window that says so."""

        def says(control):
            return control.get_name() == text or (role == "text" and Atspi.Text.get_text(control, 0, -1) == text)

        shown = lambda: [c for window in self.program.windows()[-1:] for c in parts(window, role) if says(c)]
        return wait(f"There is no {text} on the screen.", shown, LIMIT)[0]

    def looks_up(self):
        """She reads what is asked before she answers."""
        time.sleep(0.8)

    def clicks(self, control):
        self.points_at(control)
        subprocess.run(["xdotool", "click", "1"], check=True)

    def clicks_until_something_happens(self, control):
        """In a standstill, and too slowly for double clicks."""
        self.points_at(control)
        os.kill(self.program.process.pid, signal.SIGSTOP)
        subprocess.run(["xdotool", "click", "--repeat", "3", "--delay", "500", "1"], check=True)
        os.kill(self.program.process.pid, signal.SIGCONT)

    def goes_on_in_a_standstill(self, *steps):
        """She clicks on controls, types texts, and pauses for some seconds."""
        steps = [step if isinstance(step, (str, float)) else middle_of(step) for step in steps]
        os.kill(self.program.process.pid, signal.SIGSTOP)
        for step in steps:
            if isinstance(step, str):
                self.program.keys(*keys_of(step), delay=SPEED)
            elif isinstance(step, float):
                time.sleep(step)
            else:
                subprocess.run(["xdotool", "mousemove", *step, "click", "1"], check=True)
        os.kill(self.program.process.pid, signal.SIGCONT)

    def points_at(self, control):
        subprocess.run(["xdotool", "mousemove", *middle_of(control)], check=True)

    def sees(self, title):
        wait(f"{title} does not open.", lambda: self.program.titles()[-1:] == [title], LIMIT)

    def windows(self):
        """How many the display shows, with menus and lists."""
        search = ["xdotool", "search", "--onlyvisible", "--class", "ZRV"]
        return len(subprocess.run(search, capture_output=True, text=True).stdout.split())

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


def enters(*entries):
    """Receipts and disbursements in one go, by the keys that follow the amount."""

    def task(her):
        before = len(her.rows("B4", "HTNO"))
        references = [str(5000 + before + number) for number in range(len(entries))]
        header = "{Alt+T}%s{Alt+A}%s\r\rABC Wheels\r55.25\r\r%s"
        her.types("".join(header % (menu, reference, keys) for reference, (menu, keys) in zip(references, entries)))
        headers = [(reference, "ABC Wheels", 55.25) for reference in references]
        debits = [55.25 if menu == "r" else -55.25 for menu, _ in entries]
        lines = [line for debit in debits for line in (("1001", debit), ("4001", -debit))]
        her.finds(headers, lambda: her.rows("B4", "REFNO", "PAYEE", "AMT")[before:])
        her.finds(lines, lambda: her.rows("B5", "ACNO", "AMT")[-len(lines) :])

    return task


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


def adds_accounts(*accounts):
    """By what she types for their type, and the type that it means."""

    def task(her):
        before = len(her.rows("B2", "ACNO"))
        numbers = [str(6200 + before + number) for number in range(len(accounts))]
        her.types("{Alt+A}a")
        for number, (keys, _) in zip(numbers, accounts):
            her.types("{Alt+A}" + number + "\rFuel\r" + keys + "{Alt+S}")
        typed = [(number, "Fuel", kind) for number, (_, kind) in zip(numbers, accounts)]
        her.finds(typed, lambda: her.rows("B2", "ACNO", "ACNA", "ACTYPE")[before:])

    return task


def enters_balances(her):
    """Her answer comes before the question."""
    her.types("{Alt+A}q2000\t\t500\t\t[{Alt+D}y]{Alt+T}r{Alt+A}Ann")
    typed = [("1001", 2000), ("1002", 500)]
    stored = lambda: her.rows("B2", "ACNO", "BB1")[:2]
    her.finds(typed, stored)


def enters_balances_of_another_year(her):
    """Nobody pauses for as long as the program does."""
    her.standstill = 1.5
    her.types("{Alt+A}q3000\t\t{Alt+Y}Prior[ Year 4]\ry700\t\t{Alt+D}y")
    her.finds([(3000, 700)], lambda: her.rows("B2", "BB1", "PY41")[:1])


def deletes_and_goes_on(her):
    """She has known both questions for years."""
    before = len(her.rows("B4", "HTNO"))
    her.types("{Alt+T}r{Alt+A}7001\r\rABC Wheels\r55.25\r\r4001\r\r\r{Alt+S}")
    stored = lambda: [row for row in her.rows("B4", "REFNO", "PAYEE")[before:] if row[0] == "7001"]
    her.finds([("7001", "ABC Wheels")], stored)
    her.types("{Alt+C}{Alt+T}r7001{Alt+D}yyoffice")
    her.finds([], stored)


def names_a_file(her):
    """While the chooser lists the files that begin so."""
    folder = her.program.home / "ZRVDATA"
    (folder / "TB 2024.pdf").touch()
    her.types("{Alt+R}w{Alt+P}")
    her.sees("Print to File (PDF)")
    without_list = her.windows()
    her.types("TB 20")
    wait("The chooser lists no files.", lambda: her.windows() > without_list, LIMIT)
    her.types("[24 final\r]")
    her.finds(["TB 2024 final.pdf", "TB 2024.pdf"], lambda: sorted(file.name for file in folder.glob("*.pdf")))


def links_a_document(her):
    """With Enter while the chooser still proposes it, and goes on typing."""
    (her.program.home / "ZRVDATA/Letter.pdf").touch()
    her.types("{Alt+F}\rc")
    her.sees("Client Information")
    her.types("linked")
    her.clicks(her.control("push button", "..."))
    her.sees("Select File")
    without_list = her.windows()
    her.types("ZRVDATA/Letter.pdf")
    wait("The chooser proposes no file.", lambda: her.windows() > without_list, LIMIT)
    her.types("\rSigned{Alt+O}")
    her.finds([("Signed",)], lambda: her.rows("B1", "DOCNOTES1"))


def clicks_on_grey(her):
    """Her next keys are for nothing, and she is told so."""
    her.types("{Alt+A}a{Alt+E}")
    number = her.control("text", "1001")
    her.clicks(number)
    her.types("1005")
    is_marked = Atspi.Text.get_n_selections(number) > 0
    her.sees("NO FIELD TO TYPE INTO!")
    her.looks_up()
    her.types("\r")
    her.looks_up()
    her.types("{Alt+S}")
    wait("The account is not saved.", lambda: "Edit" in her.program.buttons(), LIMIT)
    her.finds([("1001", "Cash in Bank")], lambda: her.rows("B2", "ACNO", "ACNA")[:1])
    if is_marked:
        raise Failed("The greyed number is marked.")


def clicks_on_grey_while_she_looks(her):
    """She means to change the name, and seeks nothing. The arrows still lead through the accounts."""
    her.types("{Alt+A}a")
    her.clicks(her.control("text", "Cash in Bank"))
    her.types("20")
    her.sees("NO FIELD TO TYPE INTO!")
    her.looks_up()
    her.types("\r{Down}")
    her.control("text", "1002")


def edits_the_next_one(her):
    """She has clicked on Next and Edit before the program shows either."""
    her.types("{Alt+A}a")
    buttons = [her.control("push button", name) for name in ("Next", "Edit")]
    names = her.rows("B2", "ACNO", "ACNA")
    her.goes_on_in_a_standstill(buttons[0], 0.5, buttons[1], 0.3, "Savings")
    her.types("{Alt+S}")
    her.finds([names[0], (names[1][0], "Savings"), *names[2:]], lambda: her.rows("B2", "ACNO", "ACNA"))


def thinks_better_of_a_list(her):
    """She has opened the list of types, and goes on in the name instead."""
    her.types("{Alt+A}a{Alt+A}6300\rFuel\rExp")
    kind, name, save = her.control("combo box", EXPENSES), her.control("text", "Fuel"), her.control("push button", "Save")
    her.clicks(kind)
    her.looks_up()
    her.goes_on_in_a_standstill(name, " Oil", save)
    her.finds([("6300", "Fuel Oil", EXPENSES)], lambda: her.rows("B2", "ACNO", "ACNA", "ACTYPE")[-1:])


def clicks_slowly(her):
    """Her double click is slower than the system's, and the next question has its Yes in the same place."""
    before = her.rows("B4", "REFNO")
    her.types("{Alt+T}r101{Alt+D}")
    her.sees("DELETE TRANSACTION?")
    her.looks_up()
    her.points_at(her.control("push button", "Yes"))
    click = ["mousedown", "1", "mouseup", "1"]
    subprocess.run(["xdotool", *click, "sleep", "0.42", *click], check=True)
    her.looks_up()
    her.finds(before, lambda: her.rows("B4", "REFNO"))
    her.types("n")


def saves_by_mouse(her):
    """Save leaves the reference, which asks something first."""
    before = len(her.rows("B4", "HTNO"))
    her.types("{Alt+T}r{Alt+A}\r\rABC Wheels\r55.25\r\r4001\r\r\r{Alt+R}101")
    her.clicks(her.control("push button", "Save"))
    wait("Nobody asks about a reference that is used.", lambda: "Yes" in her.program.buttons(), LIMIT)
    her.looks_up()
    her.types("{Alt+Y}")
    her.finds([("101", "ABC Wheels", 55.25)], lambda: her.rows("B4", "REFNO", "PAYEE", "AMT")[before:])


def uses_a_reference_again(her):
    """She knows what will be asked."""
    before = len(her.rows("B4", "HTNO"))
    her.types("{Alt+T}r{Alt+A}101[\ry\rABC Wheels\r123456.78]\r\r4001\r\r\r\r")
    her.finds([("101", "ABC Wheels", 123456.78)], lambda: her.rows("B4", "REFNO", "PAYEE", "AMT")[before:])


def wants_prior_payments(her):
    """By the key that would be Yes for a question that she has not seen."""
    before = len(her.rows("B4", "HTNO"))
    her.types("{Alt+T}d{Alt+A}2002\r\rABC Wheels\r200\r{Alt+Y}\r{Alt+W}")
    wait("Her text has answered.", lambda: "Yes" in her.program.buttons(), LIMIT)
    her.finds([], lambda: her.rows("B4", "REFNO", "AMT")[before:])
    her.looks_up()
    her.types("n{Alt+C}{Alt+Y}")


def does_not_look_up(her):
    """Her text answers nothing. What was asked is still there when she does, and she goes on behind the reference."""
    before = len(her.rows("B4", "HTNO"))
    text = "\rABC Wheels\r55.25\r\r4001\r\r\r\r"
    her.types("{Alt+T}r{Alt+A}101\r" + text)
    wait("Her text has answered.", lambda: "Yes" in her.program.buttons(), LIMIT)
    her.looks_up()
    her.types("{Alt+Y}" + text)
    her.finds([("101", "ABC Wheels", 55.25)], lambda: her.rows("B4", "REFNO", "PAYEE", "AMT")[before:])


def saves_impatiently(her):
    """That stores one entry, and no blank ones."""
    before = len(her.rows("B4", "HTNO"))
    keys = "%s\r\rABC Wheels\r55.25\r\r4001\r\r\r"
    her.types("{Alt+T}r{Alt+A}" + keys % 6001)
    her.clicks_until_something_happens(her.control("push button", "Save & New"))
    her.types(keys % 6002 + "{Alt+S}")
    headers = [(reference, "ABC Wheels", 55.25) for reference in ("6001", "6002")]
    her.finds(headers, lambda: her.rows("B4", "REFNO", "PAYEE", "AMT")[before:])


def chooses_a_book(her):
    """And clicks on an amount before the program has followed."""
    before = her.rows("B2", "ACNO", "BB1", "BB2")
    her.types("{Alt+A}q")
    books = her.control("combo box", "TX - INCOME TAXES")
    [table] = parts(her.program.windows()[-1], "table")
    cells = steadily(lambda: children(table))
    amount = cells[[cell.get_name() for cell in cells].index("1004") + 3]
    her.clicks(books)
    her.looks_up()
    her.goes_on_in_a_standstill(children(children(books)[0])[1], 0.5, amount, "400\t")
    her.types("{Alt+D}y")
    typed = [(number, first, 400 if number == "1004" else second) for number, first, second in before]
    her.finds(typed, lambda: her.rows("B2", "ACNO", "BB1", "BB2"))


def clicks_an_account_that_moves(her):
    """She takes a filter off, and clicks before the others are back."""
    her.types("{Alt+A}v")
    her.clicks(wait("There is no filter.", lambda: [*parts(her.program.windows()[-1], "text")], LIMIT)[0])
    her.types("payable")
    is_on = her.control("check box", "Filter ON?")
    her.clicks(is_on)
    her.looks_up()
    [table] = parts(her.program.windows()[-1], "table")
    [account] = [cell for cell in steadily(lambda: children(table)) if cell.get_name() == "2004"]
    her.goes_on_in_a_standstill(is_on, 0.5, account)
    her.types("{Alt+W}T5{Alt+S}")
    references = lambda: [row for row in her.rows("B2", "ACNO", "WPREF1") if row[1]]
    her.finds([("2004", "T5")], references)


def answers_by_mouse(her):
    """And goes on where she clicks then."""
    before = len(her.rows("B4", "HTNO"))
    her.types("{Alt+T}r{Alt+A}")
    payor = her.control("text", "Payor")
    her.types("101\r")
    wait("Nobody asks about a reference that is used.", lambda: "Yes" in her.program.buttons(), LIMIT)
    her.looks_up()
    yes = her.control("push button", "Yes")
    her.goes_on_in_a_standstill(yes, 0.5, payor, "ABC Wheels\r55.25\r\r4001\r\r\r\r")
    her.finds([("101", "ABC Wheels", 55.25)], lambda: her.rows("B4", "REFNO", "PAYEE", "AMT")[before:])


def clicks_twice_in_the_pane(her):
    """That opens one screen."""
    for pause in (0.1, 0.6):
        [tree] = steadily(lambda: [tree for part in children(her.program.main) for tree in parts(part, "tree")])
        option = next(cell for cell in children(tree) if cell.get_name() == "Client Information")
        her.goes_on_in_a_standstill(option, pause, option)
        her.sees("Client Information")
        her.looks_up()
        her.types("{Alt+C}")
        wait("There is another screen.", lambda: not her.program.titles(), LIMIT)


EXPENSES, COSTS = "Expenses - Operating", "Cost of Goods Sold - Purchases"
TASKS = {
    "Receipt, standstill at its last keys": enters(("r", "4001\r[\r\r\r{Alt+C}]")),
    "Receipt, standstill in the lookup": enters(("r", "\r4001[\r\r\r\r{Alt+C}]")),
    "Disbursement, standstill in the lookup": enters(("d", "\r[4001\r\r\r\r{Alt+C}]")),
    "Receipts, standstill at the menu": chooses_in_a_standstill,
    "Two accounts of one type": adds_accounts(("Exp", EXPENSES), ("Exp", EXPENSES)),
    "Account, standstill within its type": adds_accounts(("E[xp]", EXPENSES)),
    "Account, standstill at the blank in its type": adds_accounts(("Cost[ of]", COSTS)),
    "Quick Entry, standstill at its question": enters_balances,
    "Quick Entry, standstill in the name of a year": enters_balances_of_another_year,
    "Entry deleted, and the next one sought": deletes_and_goes_on,
    "Used reference, its question answered in a standstill": uses_a_reference_again,
    "Used reference, its question not seen": does_not_look_up,
    "Used reference, and a command that would be Yes": wants_prior_payments,
    "File name, standstill in the chooser": names_a_file,
    "File that the chooser proposes": links_a_document,
    "Click into a greyed box": clicks_on_grey,
    "Click into a greyed box beside a list": clicks_on_grey_while_she_looks,
    "Next, and Edit behind it": edits_the_next_one,
    "Click beside a list that is open": thinks_better_of_a_list,
    "Slow double click on Yes": clicks_slowly,
    "Click on Save that raises a question": saves_by_mouse,
    "Clicks on Save & New, until something happens": saves_impatiently,
    "Book chosen, and an amount clicked": chooses_a_book,
    "Filter taken off, and an account clicked": clicks_an_account_that_moves,
    "Question answered, and a field clicked": answers_by_mouse,
    "Two clicks in the side panel": clicks_twice_in_the_pane,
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
