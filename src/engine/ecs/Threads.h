#pragma once

#include <functional>

namespace Engine {

// The threads that loops may use, the main thread included. What a loop does is the same for any number of them.
namespace Threads {
inline constexpr int Max = 64;
int Count();
void SetCount(int count); // 1: everything runs on the main thread

// Calls work(item, thread) for the items below count, spread over the threads; all are done when it returns.
void Spread(int count, const std::function<void(int item, int thread)>& work);
} // namespace Threads

} // namespace Engine
