# Prints the records of a table as Python's dbfread reads them: a JSON array, in the order of entry.
import datetime
import decimal
import json
import struct
import sys

import dbfread


def plain(value):
    if isinstance(value, datetime.datetime):
        value = (value + datetime.timedelta(milliseconds=500)).replace(microsecond=0)
    if isinstance(value, datetime.date):
        return value.isoformat()
    if isinstance(value, decimal.Decimal):
        return float(value)
    return value


path = sys.argv[1]
table = dbfread.DBF(path, char_decode_errors="strict")
live, deleted = iter(table), iter(table.deleted)
records = []
with open(path, "rb") as file:
    count, start, length = struct.unpack("<LHH", file.read(12)[4:])
    for number in range(count):
        file.seek(start + number * length)
        is_deleted = file.read(1) == b"*"
        record = next(deleted if is_deleted else live)
        records.append({name: plain(value) for name, value in record.items()})
        records[-1]["*"] = is_deleted
if next(live, None) or next(deleted, None):
    sys.exit("more records than the header tells")
print(json.dumps(records))
