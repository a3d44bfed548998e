#include "engine/paint/pixels.h"

#include <sys/mman.h>

void AskForLargePages(void* memory, std::size_t bytes) {
  constexpr std::size_t kSmallPage = 4096, kLargePage = 2 << 20;
  if (bytes <= kLargePage) return;
  const std::uintptr_t start = reinterpret_cast<std::uintptr_t>(memory) / kSmallPage * kSmallPage;
  madvise(reinterpret_cast<void*>(start), bytes, MADV_HUGEPAGE);
}
