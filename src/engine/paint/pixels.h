// The pixels of a texture, 0xAARRGGBB.
#pragma once
#include <cstdint>
#include <memory>
#include <vector>

// A picture that fills the screen would wait longer for its memory than for its painter, as long as the system hands
// that out in thousands of pages of 4 KB.
void AskForLargePages(void* memory, std::size_t bytes);

// A list whose new values are left as they are: who makes a picture sets all of them, and setting them to 0 first takes
// as long as to unpack it.
template <class T>
struct LeftUnset : std::allocator<T> {
  template <class U>
  struct rebind {
    using other = LeftUnset<U>;
  };
  T* allocate(std::size_t count) {
    T* const values = std::allocator<T>::allocate(count);
    AskForLargePages(values, count * sizeof(T));
    return values;
  }
  void construct(T* place) { ::new (static_cast<void*>(place)) T; }
  template <class... Values>
  void construct(T* place, Values&&... values) {
    std::construct_at(place, std::forward<Values>(values)...);
  }
};
using TexturePixels = std::vector<std::uint32_t, LeftUnset<std::uint32_t>>;
