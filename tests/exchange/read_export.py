# read_export.py FILE: what other programs find in an exported file. A line for each row, with bars
# between its cells; texts of a workbook stand in quotes.
import csv
import sys

import dbfread
import xlrd


def cell_text(cell):
    if cell.ctype == xlrd.XL_CELL_DATE:
        return xlrd.xldate_as_datetime(cell.value, 0).date().isoformat()
    return repr(cell.value) if cell.ctype != xlrd.XL_CELL_EMPTY else ""


path = sys.argv[1]
if path.upper().endswith(".XLS"):
    book = xlrd.open_workbook(path, formatting_info=True, logfile=sys.stderr)
    rows = ([cell_text(cell) for cell in row] for row in book.sheet_by_index(0).get_rows())
elif path.upper().endswith(".CSV"):
    rows = csv.reader(open(path, encoding="cp1252", newline=""), strict=True)
else:
    rows = ([str(value) for value in record.values()] for record in dbfread.DBF(path))
for row in rows:
    print("|".join(row).replace("\r\n", "<CRLF>"))
