#pragma once

#include <cstdint>

namespace standin {
// An owned file descriptor, or none.
class Descriptor {
 public:
  explicit Descriptor(int number = -1) : number(number) {}
  Descriptor(Descriptor&& other) noexcept;
  Descriptor& operator=(Descriptor&& other) noexcept;
  ~Descriptor() { Close(); }

  explicit operator bool() const { return number >= 0; }
  int Get() const { return number; }
  void Close();

 private:
  int number;
};

// A port of the loopback that the system has picked. It stays ours while nobody listens there.
class Port {
 public:
  Port();

  uint16_t Number() const { return number; }
  // Whether connections are taken. Without it they are refused.
  void Listen(bool on);
  // The next connection; none unless somebody has connected.
  Descriptor Accept() const;

 private:
  const Descriptor keeper;
  const uint16_t number;
  Descriptor listener;
};
}  // namespace standin
