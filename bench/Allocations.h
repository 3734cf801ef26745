// Counts what the program takes from the heap; for the one source file of a benchmark.
#pragma once

#include <cstdlib>
#include <new>

inline long sAllocations = 0;

// Not inlined, or the compiler takes the pair below for a mismatch.
[[gnu::noinline]] void* operator new(std::size_t size)
{
    ++sAllocations;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
