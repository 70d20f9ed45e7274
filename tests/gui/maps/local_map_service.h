#pragma once

#include <QTcpServer>
#include <QTcpSocket>
#include <algorithm>
#include <functional>
#include <string>
#include <vector>

namespace corvane::testing_support {

// A file service on this machine. The test writes its answers to the line; the last one is given again to
// whoever asks on.
class LocalMapService : public QTcpServer {
 public:
  using Answer = std::function<void(QTcpSocket& line)>;

  explicit LocalMapService(std::vector<Answer> answers) : answers_(std::move(answers)) {
    listen(QHostAddress::LocalHost);
    connect(this, &QTcpServer::newConnection, [this] {
      QTcpSocket* line = nextPendingConnection();
      connect(line, &QTcpSocket::readyRead, [this, line] {
        heard_ += line->readAll().toStdString();
        if (!heard_.ends_with("\r\n\r\n")) return;
        requests.push_back(std::move(heard_));
        heard_.clear();
        answers_[std::min(requests.size(), answers_.size()) - 1](*line);
      });
    });
  }

  std::string address() const { return "http://127.0.0.1:" + std::to_string(serverPort()) + "/uc"; }

  std::vector<std::string> requests;  // with their headers

 private:
  std::vector<Answer> answers_;
  std::string heard_;
};

// Answers with the text and hangs up.
inline LocalMapService::Answer answer(std::string text) {
  return [text = std::move(text)](QTcpSocket& line) {
    line.write(text.data(), static_cast<qint64>(text.size()));
    line.disconnectFromHost();
  };
}

inline std::string picture_answer(const std::string& content) {
  return "HTTP/1.1 200 OK\r\nContent-Type: image/png\r\nContent-Length: " + std::to_string(content.size()) +
         "\r\n\r\n" + content;
}

}  // namespace corvane::testing_support
