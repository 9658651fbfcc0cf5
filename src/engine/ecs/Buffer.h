#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdlib>
#include <cstring>
#include <initializer_list>
#include <type_traits>
#include <utility>

namespace Engine {

// What all buffers have in common, whatever they hold. Tables move it as plain bytes.
struct BufferStorage {
    void* Data = nullptr;
    int Length = 0, Capacity = 0;

    void Reserve(int capacity, int elementSize);
    void Append(const void* element, int elementSize);
    BufferStorage Copy(int elementSize) const;
    void Free() { std::free(Data); }
};

// A list that belongs to one entity: a component like any other. Clearing keeps its memory.
template <class T> class Buffer {
    static_assert(std::is_trivially_copyable_v<T> && alignof(T) <= alignof(std::max_align_t));

public:
    using Element = T;

    Buffer() = default;
    Buffer(std::initializer_list<T> elements) {
        for (const T& element : elements) Add(element);
    }
    Buffer(const Buffer& other) : m_Storage(other.m_Storage.Copy(sizeof(T))) {}
    Buffer(Buffer&& other) noexcept : m_Storage(std::exchange(other.m_Storage, {})) {}
    Buffer& operator=(Buffer other) noexcept {
        std::swap(m_Storage, other.m_Storage);
        return *this;
    }
    ~Buffer() { m_Storage.Free(); }

    int Length() const { return m_Storage.Length; }
    bool Empty() const { return m_Storage.Length == 0; }
    T& operator[](int index) { return begin()[index]; }
    const T& operator[](int index) const { return begin()[index]; }
    T* begin() { return static_cast<T*>(m_Storage.Data); }
    T* end() { return begin() + Length(); }
    const T* begin() const { return static_cast<const T*>(m_Storage.Data); }
    const T* end() const { return begin() + Length(); }

    // By value: the element may lie in this very buffer, whose memory moves when it grows.
    void Add(T element) {
        if (m_Storage.Length == m_Storage.Capacity) m_Storage.Reserve(std::max(4, Length() * 2), sizeof(T));
        begin()[m_Storage.Length++] = element;
    }
    void RemoveAt(int index, int count = 1) { // the rest keeps its order
        std::copy(begin() + index + count, end(), begin() + index);
        m_Storage.Length -= count;
    }
    void Clear() { m_Storage.Length = 0; }
    void Resize(int length) {
        if (length > m_Storage.Capacity) m_Storage.Reserve(length, sizeof(T));
        for (int i = Length(); i < length; ++i) begin()[i] = T{};
        m_Storage.Length = length;
    }

private:
    BufferStorage m_Storage;
};

template <class T> inline constexpr bool IsBuffer = false;
template <class T> inline constexpr bool IsBuffer<Buffer<T>> = true;

} // namespace Engine
