# write_workbook.py FILE ROWS...: a worksheet for each ROWS, as another program writes it. Rows are lines,
# cells are divided by bars, and a cell that begins with # is a number.
import sys

import xlwt

book = xlwt.Workbook()
for number, rows in enumerate(sys.argv[2:], 1):
    sheet = book.add_sheet(f"Sheet{number}")
    for row, line in enumerate(rows.split("\n")):
        for column, cell in enumerate(line.split("|")):
            if cell:
                sheet.write(row, column, float(cell[1:]) if cell[0] == "#" else cell)
book.save(sys.argv[1])
