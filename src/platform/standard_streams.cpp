#include "platform/standard_streams.h"

#include <fcntl.h>
#include <unistd.h>

namespace corvane::platform {

void fill_closed_standard_streams() {
  // Each `open` takes the lowest number that is free.
  int descriptor = 0;
  while (descriptor >= 0 && descriptor <= STDERR_FILENO) descriptor = open("/dev/null", O_RDWR);
  if (descriptor >= 0) close(descriptor);
}

}  // namespace corvane::platform
