#include "gui/maps/map_download.h"

#include <fmt/format.h>

#include <QNetworkCookie>
#include <utility>

#include "features/maps/map_files.h"
#include "features/maps/map_log.h"
#include "gui/guard.h"

namespace corvane {
namespace {

constexpr int HTTP_OK = 200;
constexpr int FIRST_HTTP_ERROR = 400;

std::filesystem::path beside(std::filesystem::path file) {
  return file += ".tmp";
}

int status_of(const QNetworkReply& reply) {
  return reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
}

// The service asks to confirm the download of a large file by a cookie.
std::string confirmation_asked_by(const QNetworkReply& reply) {
  const auto cookies = reply.header(QNetworkRequest::SetCookieHeader).value<QList<QNetworkCookie>>();
  for (const QNetworkCookie& cookie : cookies) {
    if (cookie.name().contains("download_warning")) return cookie.value().toStdString();
  }
  return {};
}

bool is_web_page(const QNetworkReply& reply) {
  return reply.header(QNetworkRequest::ContentTypeHeader)
      .toString()
      .startsWith("text/html", Qt::CaseInsensitive);
}

std::string describe_error(const QNetworkReply& reply) {
  switch (reply.error()) {
    case QNetworkReply::HostNotFoundError:
      return "找不到伺服器，請檢查網路連線";
    case QNetworkReply::ConnectionRefusedError:
      return "伺服器拒絕連線";
    case QNetworkReply::RemoteHostClosedError:
      return "連線中斷";
    case QNetworkReply::TimeoutError:
    case QNetworkReply::OperationCanceledError:  // the request's own time limit
      return "連線逾時";
    case QNetworkReply::SslHandshakeFailedError:
      return "無法建立安全連線";
    default:
      return reply.errorString().toStdString();
  }
}

std::string describe_error(const QFile& file) {
  if (file.error() == QFile::ResourceError) return "磁碟空間不足";
  return file.errorString().toStdString();
}

}  // namespace

void MapDownload::EndReply::operator()(QNetworkReply* reply) const {
  reply->disconnect();
  reply->deleteLater();
}

MapDownload::MapDownload(MapService service, GameMap map, std::filesystem::path file, Listener listener)
    : service_(std::move(service)),
      map_(std::move(map)),
      file_(std::move(file)),
      listener_(std::move(listener)),
      partial_file_(beside(file_)) {
  request(download_address(service_.address, map_.file_id), service_.patience);
}

MapDownload::~MapDownload() {
  partial_file_.remove();
}

void MapDownload::request(const std::string& address, std::chrono::milliseconds patience) {
  QNetworkRequest request(QUrl(QString::fromStdString(address)));
  request.setTransferTimeout(static_cast<int>(patience.count()));
  // Packed, the answer's announced length wouldn't be the map's.
  request.setRawHeader("Accept-Encoding", "identity");
  request.setAttribute(QNetworkRequest::CookieLoadControlAttribute, QNetworkRequest::Manual);
  request.setAttribute(QNetworkRequest::CookieSaveControlAttribute, QNetworkRequest::Manual);
  reply_.reset(network_.get(request));
  connect(reply_.get(), &QNetworkReply::readyRead, this,
          [this] { run_guarded("地圖下載中斷", [this] { receive(); }); });
  connect(reply_.get(), &QNetworkReply::finished, this,
          [this] { run_guarded("地圖下載中斷", [this] { finish(); }); });
}

bool MapDownload::accept_answer() {
  if (const int status = status_of(*reply_); status != HTTP_OK) {
    return end(fmt::format("下載失敗{}：HTTP {}", confirmed_ ? "（確認後）" : "", status));
  }
  if (!confirmed_) {
    if (const std::string confirmation = confirmation_asked_by(*reply_); !confirmation.empty()) {
      confirmed_ = true;
      request(download_address(service_.address, map_.file_id, confirmation),
              service_.patience_once_confirmed);
      return false;
    }
  }
  if (is_web_page(*reply_)) return fail("伺服器回傳的不是地圖圖片");
  // The folder may be missing since the start, or have gone since.
  std::error_code no_folder;
  std::filesystem::create_directories(file_.parent_path(), no_folder);
  if (no_folder) return fail("無法建立地圖資料夾：" + no_folder.message());
  // Unbuffered, so that a full disk shows at the write that meets it.
  if (!partial_file_.open(QIODevice::WriteOnly | QIODevice::Truncate | QIODevice::Unbuffered)) {
    return fail(partial_file_.errorString().toStdString());
  }
  total_ = reply_->header(QNetworkRequest::ContentLengthHeader).toLongLong();
  return true;
}

bool MapDownload::receive() {
  if (!partial_file_.isOpen() && !accept_answer()) return false;
  const QByteArray piece = reply_->readAll();
  // A disk that is nearly full takes a part of it first, and says only then what is wrong.
  for (qint64 written = 0; written < piece.size();) {
    const qint64 more = partial_file_.write(piece.constData() + written, piece.size() - written);
    if (more <= 0) return fail(describe_error(partial_file_));
    written += more;
  }
  received_ += piece.size();
  if (total_ > 0 && !piece.isEmpty()) listener_.progress(received_, total_);
  return true;
}

void MapDownload::finish() {
  // An answer such as "404" counts as an error of the connection, too.
  if (reply_->error() != QNetworkReply::NoError && status_of(*reply_) < FIRST_HTTP_ERROR) {
    fail(describe_error(*reply_));
    return;
  }
  if (!receive()) return;
  if (received_ < total_) {
    fail("連線中斷");
    return;
  }
  if (received_ == 0) {
    fail("伺服器回傳的不是地圖圖片");
    return;
  }
  partial_file_.close();
  std::error_code error;
  std::filesystem::rename(beside(file_), file_, error);
  if (error) {
    fail(error.message());
    return;
  }
  map_log.info("地圖下載完成：{} ({})", file_.string(),
               format_file_size(static_cast<std::uintmax_t>(received_)));
  end(std::nullopt);
}

bool MapDownload::fail(const std::string& reason) {
  map_log.error("下載地圖失敗：{}（{}）", map_.filename, reason);
  return end("下載失敗：" + reason);
}

bool MapDownload::end(std::optional<std::string> failure) {
  reply_.reset();
  partial_file_.remove();
  // Later: the answer that has just ended is still at work, and the listener may destroy it with this.
  post_to(this, [done = listener_.done, failure = std::move(failure)] { done(failure); });
  return false;
}

}  // namespace corvane
