// How much memory the program holds, for tests that nothing is kept for good.
#pragma once

#include <cstddef>

#ifdef __SANITIZE_ADDRESS__
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
inline std::size_t allocatedBytes() { return __sanitizer_get_current_allocated_bytes(); }
#else
#include <malloc.h>
inline std::size_t allocatedBytes() { return mallinfo2().uordblks; }
#endif
