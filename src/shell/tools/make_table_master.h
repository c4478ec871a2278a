#pragma once

namespace shell {

// A developer's tool: makes TABLE_MASTER.DBF in a folder of sample tables, or brings it up to date, and
// prints it. It asks for all that it needs.
void make_table_master();

}  // namespace shell
