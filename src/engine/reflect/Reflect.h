#pragma once

// One declaration per type, right behind its definition and in the same namespace:
//
//     struct SpeedData { Value BasicValue; float SpeedTest = 0; };
//     REFLECT(SpeedData, BasicValue, SpeedTest)
//
//     struct KeyQuest : Quest { std::string Key; };
//     REFLECT_DERIVED(KeyQuest, Quest, Key)
//
//     enum class UnitType { Zombie, Human, Other };
//     ENUM_NAMES(UnitType, Zombie, Human, Other)
//
// Nested types are written Owner::Payload. A type whose constructor or fields are private says REFLECT_FRIEND(Type)
// inside.

#include "engine/reflect/Describe.h"
#include "engine/reflect/Enum.h"

#define REFLECT(T, ...) REFLECT_DERIVED(T, void __VA_OPT__(, ) __VA_ARGS__)

#define REFLECT_DERIVED(T, BaseType, ...)                                                                              \
    inline const ::Engine::Type& ReflectedType(T**) {                                                                  \
        static constexpr ::Engine::Field fields[] = {ENGINE_EACH_FIELD(T __VA_OPT__(, ) __VA_ARGS__){}};               \
        static const ::Engine::Type type(#T, typeid(T), sizeof(T), ::Engine::OperationsOf<T>, fields,                  \
                                         ::Engine::BaseOf<T, BaseType>());                                             \
        return type;                                                                                                   \
    }                                                                                                                  \
    static_assert(::Engine::IsDeclared<T>);

// The members stand in scope, so their list needs no treatment one by one.
#define ENUM_NAMES(E, ...)                                                                                             \
    inline const ::Engine::Type& ReflectedType(E**) {                                                                  \
        using EngineEnum = E;                                                                                          \
        using enum E;                                                                                                  \
        static constexpr EngineEnum engineValues[] = {__VA_ARGS__};                                                    \
        static const ::Engine::Type engineType(#E, #__VA_ARGS__, engineValues);                                        \
        return engineType;                                                                                             \
    }                                                                                                                  \
    static_assert(::Engine::IsDeclared<E>);

#define REFLECT_FRIEND(T)                                                                                              \
    friend const ::Engine::Type& ReflectedType(T**);                                                                   \
    friend struct ::Engine::Construct

// Eight fields a step, since the preprocessor reads everything again at each one. Good for 256 fields.
#define ENGINE_FIELD(T, f) {#f, offsetof(T, f), &::Engine::TypeOf<decltype(T::f)>},
#define ENGINE_EACH_FIELD(T, ...) __VA_OPT__(ENGINE_SCAN(ENGINE_FIELDS_8(T, __VA_ARGS__)))
#define ENGINE_FIELDS_8(T, f, ...) ENGINE_FIELD(T, f) __VA_OPT__(ENGINE_FIELDS_7(T, __VA_ARGS__))
#define ENGINE_FIELDS_7(T, f, ...) ENGINE_FIELD(T, f) __VA_OPT__(ENGINE_FIELDS_6(T, __VA_ARGS__))
#define ENGINE_FIELDS_6(T, f, ...) ENGINE_FIELD(T, f) __VA_OPT__(ENGINE_FIELDS_5(T, __VA_ARGS__))
#define ENGINE_FIELDS_5(T, f, ...) ENGINE_FIELD(T, f) __VA_OPT__(ENGINE_FIELDS_4(T, __VA_ARGS__))
#define ENGINE_FIELDS_4(T, f, ...) ENGINE_FIELD(T, f) __VA_OPT__(ENGINE_FIELDS_3(T, __VA_ARGS__))
#define ENGINE_FIELDS_3(T, f, ...) ENGINE_FIELD(T, f) __VA_OPT__(ENGINE_FIELDS_2(T, __VA_ARGS__))
#define ENGINE_FIELDS_2(T, f, ...) ENGINE_FIELD(T, f) __VA_OPT__(ENGINE_FIELDS_1(T, __VA_ARGS__))
#define ENGINE_FIELDS_1(T, f, ...) ENGINE_FIELD(T, f) __VA_OPT__(ENGINE_FIELDS_AGAIN ENGINE_PARENS(T, __VA_ARGS__))
#define ENGINE_FIELDS_AGAIN() ENGINE_FIELDS_8
#define ENGINE_PARENS ()
#define ENGINE_SCAN(...) ENGINE_SCAN_5(ENGINE_SCAN_5(ENGINE_SCAN_5(ENGINE_SCAN_5(ENGINE_SCAN_5(__VA_ARGS__)))))
#define ENGINE_SCAN_5(...) ENGINE_SCAN_1(ENGINE_SCAN_1(ENGINE_SCAN_1(ENGINE_SCAN_1(ENGINE_SCAN_1(__VA_ARGS__)))))
#define ENGINE_SCAN_1(...) __VA_ARGS__
