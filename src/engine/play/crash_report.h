// Writes where the program was when it dies, for the playtest tool to read.
#pragma once

void ReportCrashes();
