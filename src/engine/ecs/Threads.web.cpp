#include "engine/ecs/Threads.h"

namespace Engine {

// A page would need special rights to share memory between threads, and a battle is quick enough on one.
int Threads::Count() { return 1; }
void Threads::SetCount(int) {}
void Threads::Spread(int count, const std::function<void(int, int)>& work) {
    for (int item = 0; item < count; ++item) work(item, 0);
}

} // namespace Engine
