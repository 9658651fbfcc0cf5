#pragma once

#include <functional>
#include <memory>

namespace Engine {

// Does jobs beside the frames, begun in the order in which they came: one after the other, or so many at a time. Where
// there are no threads, between frames.
class Worker {
public:
    explicit Worker(int threads = 1);
    ~Worker(); // what is begun is finished, the rest is dropped
    void Add(std::function<void()> job);

private:
    struct Jobs;
    std::unique_ptr<Jobs> m_Jobs;
};

} // namespace Engine
