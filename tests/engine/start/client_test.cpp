#include "support/world_test.h"
