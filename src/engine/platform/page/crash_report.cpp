#include "engine/play/crash_report.h"

void ReportCrashes() {}  // the browser's console has one
