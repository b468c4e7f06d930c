/*
 * Replaces the program's global operator new and delete, so that one atomic counter follows the
 * bytes in use. The forms of new go through take, which allocates and adds; those of delete go
 * through giveBack, which subtracts and frees. heldMemory reads the balance.
 */
#include "tests/journeys/memory.h"

#include <atomic>
#include <cstdlib>
#include <malloc.h>
#include <new>

// Graphics drivers are written in C and don't use these functions.

static std::atomic<size_t> held;

static void* take(size_t size, size_t alignment) {
    // Rounds up to a multiple of the alignment: 20 bytes at 16 become (20 + 15) / 16 * 16 = 32.
    // malloc(0) may return null, which would end the program below, so it gets 1.
    void* memory = alignment
                       ? aligned_alloc(alignment, (size + alignment - 1) / alignment * alignment)
                       : malloc(size ? size : 1);
    if (!memory) abort();
    held += malloc_usable_size(memory);
    return memory;
}

static void giveBack(void* memory) {
    // Asks for the same usable size that take added, so no size has to be stored; this must happen
    // before the block is freed.
    if (memory) held -= malloc_usable_size(memory);
    free(memory);
}

void* operator new(size_t size) {
    return take(size, 0);
}
void* operator new[](size_t size) {
    return take(size, 0);
}
void* operator new(size_t size, std::align_val_t alignment) {
    return take(size, size_t(alignment));
}
void* operator new[](size_t size, std::align_val_t alignment) {
    return take(size, size_t(alignment));
}
void* operator new(size_t size, const std::nothrow_t&) noexcept {
    return take(size, 0);
}
void* operator new[](size_t size, const std::nothrow_t&) noexcept {
    return take(size, 0);
}
void operator delete(void* memory) noexcept {
    giveBack(memory);
}
void operator delete[](void* memory) noexcept {
    giveBack(memory);
}
void operator delete(void* memory, size_t) noexcept {
    giveBack(memory);
}
void operator delete[](void* memory, size_t) noexcept {
    giveBack(memory);
}
void operator delete(void* memory, std::align_val_t) noexcept {
    giveBack(memory);
}
void operator delete[](void* memory, std::align_val_t) noexcept {
    giveBack(memory);
}
void operator delete(void* memory, size_t, std::align_val_t) noexcept {
    giveBack(memory);
}
void operator delete[](void* memory, size_t, std::align_val_t) noexcept {
    giveBack(memory);
}

size_t heldMemory() {
    return held;
}
