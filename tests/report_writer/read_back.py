"""Prints the tables of a spreadsheet or an HTML page as JSON: a name and rows of cells for each."""
import html.parser
import json
import sys


def sheets(path):
    import xlrd

    book = xlrd.open_workbook(path, formatting_info=True, logfile=sys.stderr)

    def value(cell):
        if cell.ctype == xlrd.XL_CELL_DATE:
            return {"date": xlrd.xldate_as_datetime(cell.value, book.datemode).date().isoformat()}
        return cell.value

    return [{"name": sheet.name, "rows": [[value(cell) for cell in row] for row in sheet.get_rows()]}
            for sheet in book.sheets()]


class Page(html.parser.HTMLParser):
    def __init__(self):
        super().__init__()
        self.tables = []
        self.open = []

    def handle_starttag(self, tag, attributes):
        assert tag != "script"
        if tag == "h1":
            self.tables.append({"name": "", "rows": []})
        elif tag == "tr":
            self.tables[-1]["rows"].append([])
        elif tag in ("td", "th"):
            self.row = self.tables[-1]["rows"][-1]
            self.place = len(self.row)
            self.row += [""] * int(dict(attributes).get("colspan", 1))
        if tag == "br":
            self.handle_data("\n")
        elif tag not in ("meta", "col"):
            self.open.append(tag)

    def handle_endtag(self, tag):
        assert self.open.pop() == tag

    def handle_data(self, text):
        if "h1" in self.open:
            self.tables[-1]["name"] += text
        elif "td" in self.open or "th" in self.open:
            self.row[self.place] += text


def page(path):
    reader = Page()
    reader.feed(open(path, encoding="utf-8").read())
    assert not reader.open
    return reader.tables


path = sys.argv[1]
json.dump(sheets(path) if path.endswith(".xls") else page(path), sys.stdout)
