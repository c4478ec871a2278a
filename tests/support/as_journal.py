# as_journal.py STEM BOOK: prints one book of a client file, as Python's dbfread reads it, as a journal
# for hledger. hledger.h says how accounts and transactions are named.
import collections
import decimal
import sys

import dbfread

stem, book = sys.argv[1], int(sys.argv[2])


class Exact(dbfread.FieldParser):
    def parseN(self, field, data):
        return decimal.Decimal(data.strip().decode() or 0)


def records(extension):
    return list(dbfread.DBF(stem + extension, parserclass=Exact, ignorecase=False))


def name(account):
    number = account["ACTNO"]
    sections = [(50, "assets"), (80, "liabilities"), (130, "equity"), (150, "revenues")]
    section = next((word for limit, word in sections if number < limit), "expenses")
    return f"{section}:{number}:{account['CASHFLOW'] or '_'}:{account['ACNO']}"


chart = records(".B2")
names = {account["ACNO"].upper(): name(account) for account in reversed(chart)}
without_separators = {number.replace("-", ""): account for number, account in names.items()}
journals = {journal["JCODE"]: journal["TYPE"] for journal in records(".B8")}

print("1900-01-01 Beginning balances  ; kind:beginning")
for account in chart if book else []:
    print(f"    {name(account)}  {account[f'BB{book}']:.2f}")

for headers, lines, is_cash in (".B4", ".B5", True), (".B6", ".B7", False):
    of_entry = collections.defaultdict(list)
    for line in sorted(records(lines), key=lambda line: line["DTNO"]):
        of_entry[line["HTNO"]].append(line)
    for entry in records(headers):
        if not (is_cash or entry["STATUS"]):
            continue
        own = of_entry.pop(entry["HTNO"], [])
        if book and entry["POST2BOOK"][book - 1 : book] != "1":
            continue
        kind = "journal" if not is_cash else "receipt" if journals.get(entry["JCODE"]) == 1 else "disbursement"
        print(f"\n{entry['DATE']} ({entry['REFNO']}) {entry.get('PAYEE', '')}", end="")
        print(f"  ; kind:{kind}, jcode:{entry['JCODE']}")
        for place, line in enumerate(own):
            number = line["ACNO"].upper()
            account = names.get(number) or without_separators.get(number.replace("-", ""), "unknown:0:_:" + number)
            print(f"    {account}  {line['AMT']:.2f}" + ("  ; bank:" if is_cash and place == 0 else ""))
