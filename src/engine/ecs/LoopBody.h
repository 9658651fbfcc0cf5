#pragma once

#include "engine/core/Random.h"
#include "engine/ecs/Query.h"

namespace Engine {

// How one parameter of a loop's body finds its column and its value in a row. `T&` is written, `const T&` and `T` are
// read, `T*` is empty where the entity lacks the component.
template <class P> struct LoopParameter : LoopParameter<const P&> {};

template <class T> struct LoopParameter<T&> {
    using Component = std::remove_const_t<T>;
    using Column = T*;
    static void Describe(QueryTypes& types) {
        types.All.push_back(IdOf<Component>());
        types.OneByOne |= IsRare<Component>;
        if constexpr (!std::is_const_v<T>) types.Written.push_back(IdOf<Component>());
    }
    static Column In(const Query::Part& part) {
        if constexpr (IsRare<Component>)
            return static_cast<T*>(part.Store->FindRare(part.Table->Entities()[part.Row], IdOf<Component>()));
        else
            return static_cast<T*>(part.Table->Find(IdOf<Component>(), part.Row));
    }
    static T& At(Column column, int i, int, Random&) { return column[std::is_empty_v<T> ? 0 : i]; }
};

template <class T> struct LoopParameter<T*> {
    using Component = std::remove_const_t<T>;
    using Column = T*;
    static void Describe(QueryTypes& types) {
        types.OneByOne |= IsRare<Component>;
        if constexpr (!std::is_const_v<T>) types.Written.push_back(IdOf<Component>());
    }
    static Column In(const Query::Part& part) { return LoopParameter<T&>::In(part); }
    static T* At(Column column, int i, int, Random&) {
        return column ? column + (std::is_empty_v<T> ? 0 : i) : nullptr;
    }
};

template <> struct LoopParameter<const Entity&> {
    using Column = const Entity*;
    static void Describe(QueryTypes&) {}
    static Column In(const Query::Part& part) { return part.Table->Entities() + part.Row; }
    static Entity At(Column column, int i, int, Random&) { return column[i]; }
};

template <> struct LoopParameter<const int&> { // the entity's index in the query
    using Column = const void*;
    static void Describe(QueryTypes&) {}
    static Column In(const Query::Part&) { return nullptr; }
    static int At(Column, int, int index, Random&) { return index; }
};

template <> struct LoopParameter<Random&> { // the entity's own generator
    using Column = const void*;
    static void Describe(QueryTypes&) {}
    static Column In(const Query::Part&) { return nullptr; }
    static Random& At(Column, int, int, Random& random) { return random; }
};

inline uint32_t NextState(uint32_t state) {
    Random generator;
    generator.State = state;
    generator.Next();
    return generator.State;
}
uint32_t StateAfter(uint32_t state, int draws); // in a time that hardly grows with their number

// The states from which the entities of a loop draw, one after the other.
struct LoopRandom {
    uint32_t First;
    uint32_t State = 0; // of the entity with this index
    int Index = -1;

    void GoTo(int index) {
        if (Index != index) State = StateAfter(First, index);
        Index = index;
    }
};

// Runs a body over some rows of one table, the first of which has this index in the query.
using LoopRows = void (*)(const void* body, const Query::Part& part, int index, LoopRandom& random);

template <class Body, class... P> struct LoopBodyOf {
    static void Describe(QueryTypes& types) { (LoopParameter<P>::Describe(types), ...); }

    static void Run(const void* body, const Query::Part& part, int index, LoopRandom& random) {
        if constexpr (UsesRandom) random.GoTo(index);
        random.State =
            Rows(*static_cast<const Body*>(body), part.Count, index, random.State, LoopParameter<P>::In(part)...);
        random.Index = index + part.Count;
    }

private:
    static constexpr bool UsesRandom = (std::is_same_v<P, Random&> || ...);
    using Captured = std::conditional_t<std::is_trivially_copyable_v<Body>, Body, const Body&>;

    // As fast as a loop over plain arrays, but only in exactly this form: a function of its own, the body by value,
    // columns that promise not to overlap, and the optimiser's full set whatever the rest is built with.
    [[gnu::noinline, gnu::optimize("O3", "unroll-loops")]] static uint32_t
    Rows(Captured body, int count, int index, uint32_t state, typename LoopParameter<P>::Column __restrict... columns) {
        Random random;
        for (int i = 0; i < count; ++i) {
            if constexpr (UsesRandom) {
                random = Random(state + static_cast<uint32_t>(index + i));
                state = NextState(state);
            }
            body(LoopParameter<P>::At(columns, i, index + i, random)...);
        }
        return state;
    }
};

// The parameters of a body are found by its call operator.
template <class Body, class R, class... P> LoopBodyOf<Body, P...> FindLoopBody(R (Body::*)(P...) const);
template <class Body, class R, class... P> LoopBodyOf<Body, P...> FindLoopBody(R (Body::*)(P...));
template <class Body> using LoopBody = decltype(FindLoopBody(&Body::operator()));

template <class FilterOrBody> void Describe(QueryTypes& types) {
    if constexpr (requires { FilterOrBody::Describe(types); })
        FilterOrBody::Describe(types);
    else
        LoopBody<FilterOrBody>::Describe(types);
}

} // namespace Engine
