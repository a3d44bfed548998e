// Results on their way to the game server.
#include <algorithm>
#include <random>

#include "data/modes/server_report.h"
#include "data/records/user_challenge_data.h"
#include "data/user_data.h"
#include "startup/net/db_service.h"
#include "startup/net/server_copy.h"

namespace {
constexpr std::size_t kMostReports = 100;  // a server that blocks him may never take them
bool wasBlocked = false;                   // the last time: until that has changed, a single one asks for all

std::vector<ServerReport>& Reports() { return User().challenges.reports; }

// The server has it, or would refuse it again.
bool IsSettled(const ServerReport& report, const ServerAnswer& answer) {
  const Ref<DBService> server = DBService::Instance();
  return (server && server->IsReceipt(answer, report.id)) ||
         ((answer.code == 400 || answer.code == 404) && !answer.Message().empty());
}
}  // namespace

ServerReport DBService::MakeReport(const HttpRequest& request, const std::string& path, std::int64_t id) const {
  ServerReport report{.id = id != 0 ? id : std::int64_t(std::random_device()()),
                      .playerId = userId,
                      .method = request.method,
                      .path = path,
                      .body = request.body};
  for (const auto& [name, value] : request.headers) report.headers[name] = value;
  return report;
}

void DBService::KeepReport(const HttpRequest& request, const std::string& path, std::int64_t id) {
  ServerReport report = MakeReport(request, path, id);
  std::erase_if(Reports(), [&](const ServerReport& other) { return report.IsSame(other); });
  Reports().push_back(std::move(report));
  if (Reports().size() > kMostReports) Reports().erase(Reports().begin());
  User().challenges.isDataChanged = true;
}

void DBService::SendReports(Action then) {
  const bool isAwaited = !whenReportsSent.empty();  // on a silent network new tries would keep who waits for ever
  if (then) whenReportsSent.push_back(std::move(then));
  if (!isAwaited && ServerCopy::IsSaveOfAccount())
    for (ServerReport& report : Reports()) {
      if (report.heldBy || (!report.playerId.empty() && report.playerId != userId)) continue;
      if (std::exchange(report.isOnItsWay, true)) continue;
      SendReport(report);
      if (wasBlocked) break;
    }
  TellReportsSent();
}

void DBService::SendReport(const ServerReport& report) {
  HttpRequest request{.method = report.method, .body = report.body, .timeout = 30};  // then it is sent again
  for (const auto& [name, value] : report.headers) request.headers.emplace_back(name, value);
  request.headers.emplace_back("x-report-id", std::to_string(report.id));
  Send(request, report.path, [self = Ref(this), report](const ServerAnswer& answer) {
    wasBlocked = answer.status == WebStatus::USER_BLOCKED;
    const auto kept = std::ranges::find_if(Reports(), [&](const ServerReport& one) { return report.IsSame(one); });
    if (kept != Reports().end()) {
      kept->isOnItsWay = false;
      const auto forget = [kept] {
        Reports().erase(kept);
        User().challenges.isDataChanged = true;
      };
      if (IsSettled(report, answer)) User().ChangeByItself(forget);
    }
    if (self) self->TellReportsSent();
  });
}

void DBService::TellReportsSent() {
  if (std::ranges::any_of(Reports(), &ServerReport::isOnItsWay)) return;
  for (const Action& then : std::exchange(whenReportsSent, {})) Guarded("what waits for reports", then);
}
