#include "tests/practice_game/event_log.h"

#include <QJsonDocument>
#include <chrono>
#include <cstdio>

namespace corvane {

EventLog::EventLog(const QString& file) : file_(file) {
  const bool open = file.isEmpty() ? file_.open(stdout, QIODevice::WriteOnly)
                                   : file_.open(QIODevice::WriteOnly | QIODevice::Truncate);
  if (!open) qFatal("can't write %s", qPrintable(file));
}

void EventLog::write(const QString& event, QJsonObject details) {
  using Milliseconds = std::chrono::duration<double, std::milli>;
  details["event"] = event;
  if (!details.contains("time"))
    details["time"] = Milliseconds(std::chrono::steady_clock::now().time_since_epoch()).count();
  file_.write(QJsonDocument(details).toJson(QJsonDocument::Compact) + '\n');
  file_.flush();
}

}  // namespace corvane
