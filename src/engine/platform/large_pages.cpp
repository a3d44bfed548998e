// The system hands out new memory in pages of 4 KB, and each takes it so long that a picture which fills the screen
// would wait longer for its memory than for its painter. So whatever is as large asks for pages of 2 MB.
#include <sys/mman.h>

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <new>

#if !__has_feature(address_sanitizer)  // it has a memory of its own
void* operator new(std::size_t bytes) {
  constexpr std::size_t kSmallPage = 4096, kLargePage = 2 << 20;
  void* const memory = std::malloc(std::max<std::size_t>(bytes, 1));
  if (!memory) throw std::bad_alloc();
  const std::uintptr_t start = reinterpret_cast<std::uintptr_t>(memory) / kSmallPage * kSmallPage;
  if (bytes > kLargePage) madvise(reinterpret_cast<void*>(start), bytes, MADV_HUGEPAGE);
  return memory;
}
#endif
