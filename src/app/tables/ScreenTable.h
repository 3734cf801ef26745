// The rows of the table of screens.
#pragma once

void fillScreenTable();
