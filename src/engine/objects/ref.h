// Weak references. A Ref reads as none as soon as its thing is destroyed, and throws when it is used then.
// Copying one costs nothing; every reference that is kept longer than one call is a Ref.
#pragma once
#include <concepts>
#include <cstdint>
#include <typeinfo>

class Mortal {  // what a Ref can point to
public:
  Mortal(const Mortal&) = delete;
  Mortal& operator=(const Mortal&) = delete;
  const std::uint32_t serial;  // counts every creation: the order of all results

protected:
  Mortal();
  ~Mortal();
  void Die();  // every Ref to it reads none from here on, though its memory may stay a little longer

private:
  template <class T>
  friend class Ref;
  std::uint32_t slot_, life_;
};

// One counter for each living thing; it changes when the thing dies. Touched only where used.
inline constexpr std::uint32_t kMostMortals = 1 << 20;
inline std::uint32_t lives[kMostMortals];

[[noreturn]] void ThrowGone(const std::type_info& type);

template <class T>
class Ref {
public:
  Ref() = default;
  Ref(T* thing) : thing(thing) {
    if (!thing) return;
    const Mortal& mortal = *thing;
    slot = mortal.slot_;
    life = mortal.life_;
  }
  Ref(T& thing) : Ref(&thing) {}
  template <class U>
    requires std::convertible_to<U*, T*>
  Ref(const Ref<U>& other) : Ref(other.Get()) {}

  T* Get() const { return lives[slot] == life ? thing : nullptr; }  // null when none
  T& operator*() const {                                            // throws when none
    if (lives[slot] != life) [[unlikely]]
      ThrowGone(typeid(T));
    return *thing;
  }
  T* operator->() const { return &**this; }
  explicit operator bool() const { return Get(); }
  bool operator==(const Ref& other) const { return Get() == other.Get(); }

private:
  T* thing = nullptr;
  std::uint32_t slot = 0, life = 1;  // slot 0 never lives
};
