#include "report_writer/layout.h"
