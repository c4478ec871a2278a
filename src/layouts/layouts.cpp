#include "layouts/layouts.h"
