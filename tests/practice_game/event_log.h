#pragma once

#include <QFile>
#include <QJsonObject>
#include <QString>

namespace corvane {

// One JSON line for each thing that reached the game, flushed at once, with the steady clock's time in ms:
// now, unless the details tell it.
class EventLog {
 public:
  explicit EventLog(const QString& file);  // an empty name is standard output
  void write(const QString& event, QJsonObject details);

 private:
  QFile file_;
};

}  // namespace corvane
