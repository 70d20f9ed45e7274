#include "platform/standard_streams.h"

#include <fcntl.h>
#include <signal.h>
#include <unistd.h>

namespace corvane::platform {

void keep_standard_streams() {
  // Each `open` takes the lowest number that is free.
  int descriptor = 0;
  while (descriptor >= 0 && descriptor <= STDERR_FILENO) descriptor = open("/dev/null", O_RDWR);
  if (descriptor >= 0) close(descriptor);
  signal(SIGPIPE, SIG_IGN);
}

}  // namespace corvane::platform
