// Counts draw calls: the libraries under test find these functions before the driver's own.
#include <cstring>
#include <dlfcn.h>

static unsigned count;
unsigned drawCalls() {
    return count;
}

static void* driver(const char* name) { // the next definition after this program's
    static auto next = reinterpret_cast<void* (*)(void*, const char*)>(dlvsym(RTLD_NEXT, "dlsym", "GLIBC_2.34"));
    return next(RTLD_NEXT, name);
}

static void (*arrays)(unsigned, int, int);
static void (*elements)(unsigned, int, unsigned, const void*);
static void* (*address)(const char*);

extern "C" {
void glDrawArrays(unsigned mode, int first, int n) {
    if (!arrays)
        arrays = reinterpret_cast<decltype(arrays)>(driver("glDrawArrays"));
    ++count, arrays(mode, first, n);
}
void glDrawElements(unsigned mode, int n, unsigned type, const void* indices) {
    if (!elements)
        elements = reinterpret_cast<decltype(elements)>(driver("glDrawElements"));
    ++count, elements(mode, n, type, indices);
}
// SDL asks for its functions by name.
static void* countedAddress(const char* name) {
    void* found = address(name);
    if (!std::strcmp(name, "glDrawArrays"))
        return arrays = reinterpret_cast<decltype(arrays)>(found), reinterpret_cast<void*>(glDrawArrays);
    if (!std::strcmp(name, "glDrawElements"))
        return elements = reinterpret_cast<decltype(elements)>(found), reinterpret_cast<void*>(glDrawElements);
    return found;
}
void* dlsym(void* library, const char* name) noexcept {
    static auto next = reinterpret_cast<void* (*)(void*, const char*)>(dlvsym(RTLD_NEXT, "dlsym", "GLIBC_2.34"));
    void* found = next(library, name);
    if (std::strcmp(name, "eglGetProcAddress"))
        return found;
    address = reinterpret_cast<decltype(address)>(found);
    return reinterpret_cast<void*>(countedAddress);
}
}
