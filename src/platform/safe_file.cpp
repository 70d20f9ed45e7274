#include "platform/safe_file.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <cerrno>
#include <system_error>
#include <utility>

namespace corvane::platform {
namespace {

namespace fs = std::filesystem;

void check(bool success, const fs::path& path) {
  if (!success) throw std::system_error(errno, std::generic_category(), path.string());
}

class OpenFile {
 public:
  OpenFile(const fs::path& path, int flags, mode_t mode = 0)
      : path_(path), descriptor_(::open(path.c_str(), flags | O_CLOEXEC, mode)) {
    check(descriptor_ >= 0, path);
  }
  OpenFile(const OpenFile&) = delete;
  OpenFile& operator=(const OpenFile&) = delete;
  ~OpenFile() {
    if (descriptor_ >= 0) ::close(descriptor_);
  }

  int descriptor() const { return descriptor_; }

  void write(std::string_view content) const {
    while (!content.empty()) {
      const ssize_t written = ::write(descriptor_, content.data(), content.size());
      if (written < 0 && errno == EINTR) continue;
      check(written >= 0, path_);
      content.remove_prefix(static_cast<std::size_t>(written));
    }
  }

  // Some file systems report a full disk only here.
  void close() { check(::close(std::exchange(descriptor_, -1)) == 0, path_); }

 private:
  const fs::path path_;
  int descriptor_;
};

// A new file beside its target that is gone again unless it took the target's place.
class TemporaryFile {
 public:
  explicit TemporaryFile(const fs::path& target)
      : path_(unused_name(target)), file_(path_, O_WRONLY | O_CREAT | O_EXCL, 0666) {}
  TemporaryFile(const TemporaryFile&) = delete;
  TemporaryFile& operator=(const TemporaryFile&) = delete;
  ~TemporaryFile() {
    if (!moved_) ::unlink(path_.c_str());
  }

  void take_over_rights(const struct stat& old) const {
    // Only root may give a file away; for all others it is their own already.
    if (::fchown(file_.descriptor(), old.st_uid, old.st_gid) != 0) errno = 0;
    check(::fchmod(file_.descriptor(), old.st_mode & 07777) == 0, path_);
  }

  void write(std::string_view content) {
    file_.write(content);
    check(::fsync(file_.descriptor()) == 0, path_);
    file_.close();
  }

  void move_to(const fs::path& target) {
    check(::rename(path_.c_str(), target.c_str()) == 0, target);
    moved_ = true;
  }

 private:
  static fs::path unused_name(const fs::path& target) {
    static std::atomic<unsigned> counter{0};
    fs::path name;
    do {
      name = target;
      name += '.';
      name += std::to_string(::getpid()) + '-' + std::to_string(++counter) + ".tmp";
    } while (fs::exists(fs::symlink_status(name)));
    return name;
  }

  const fs::path path_;
  OpenFile file_;
  bool moved_ = false;
};

}  // namespace

std::string read_file(const fs::path& path) {
  const OpenFile file(path, O_RDONLY);
  std::string content;
  std::array<char, 65536> buffer;
  while (true) {
    const ssize_t length = ::read(file.descriptor(), buffer.data(), buffer.size());
    if (length < 0 && errno == EINTR) continue;
    check(length >= 0, path);
    if (length == 0) return content;
    content.append(buffer.data(), static_cast<std::size_t>(length));
  }
}

void replace_file(const fs::path& path, std::string_view content) {
  const fs::path target = fs::exists(path) ? fs::canonical(path) : path;
  struct stat old {};
  const bool replaces = ::stat(target.c_str(), &old) == 0;
  // A rename would get past a write protection.
  if (replaces) check(::access(target.c_str(), W_OK) == 0, target);

  TemporaryFile temporary(target);
  if (replaces) temporary.take_over_rights(old);
  temporary.write(content);
  temporary.move_to(target);

  // The new content is in place; that its name outlives a loss of power is a bonus some file systems refuse.
  const fs::path folder = target.has_parent_path() ? target.parent_path() : ".";
  if (const int descriptor = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); descriptor >= 0) {
    ::fsync(descriptor);
    ::close(descriptor);
  }
}

}  // namespace corvane::platform
