# write_workbook.py FILE ROWS...: a worksheet for each ROWS, as another program writes it. Rows are lines,
# cells are divided by bars, and a cell that begins with # is a number, perhaps with its format behind a @,
# and one that begins with = a formula.
import sys

import xlwt

book = xlwt.Workbook()
for number, rows in enumerate(sys.argv[2:], 1):
    sheet = book.add_sheet(f"Sheet{number}")
    for row, line in enumerate(rows.split("\n")):
        for column, cell in enumerate(line.split("|")):
            if cell[:1] == "#":
                number, _, look = cell[1:].partition("@")
                style = xlwt.easyxf(num_format_str=look) if look else xlwt.Style.default_style
                sheet.write(row, column, float(number), style)
            elif cell[:1] == "=":
                sheet.write(row, column, xlwt.Formula(cell[1:]))  # which has no result
            elif cell:
                sheet.write(row, column, cell)
book.save(sys.argv[1])
