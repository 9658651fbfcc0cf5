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
#define REFLECT_DERIVED(T, BaseType, ...) ENGINE_HERE(RECORD)(T, BaseType __VA_OPT__(, ) __VA_ARGS__)
#define ENUM_NAMES(E, ...) ENGINE_HERE(ENUM)(E, __VA_ARGS__)

// Tables take long to compile, so they are made only where a type is written in a source file, and for headers in one
// file for each folder, which the build writes. Everybody else sees the declaration of a function, whose
// definition is kept for them.
#ifdef ENGINE_TYPES_OF
#define ENGINE_HERE(kind) ENGINE_MAKE_##kind
#else
#define ENGINE_HERE(kind) ENGINE_SECOND(ENGINE_JOIN(ENGINE_LEVEL_, __INCLUDE_LEVEL__)(kind), ENGINE_MENTION, )
#define ENGINE_LEVEL_0(kind) , ENGINE_MAKE_##kind
#define ENGINE_TYPES_OF ""
#endif
#define ENGINE_SECOND(...) ENGINE_SECOND_2(__VA_ARGS__)
#define ENGINE_SECOND_2(first, second, ...) second
#define ENGINE_JOIN(a, b) ENGINE_JOIN_2(a, b)
#define ENGINE_JOIN_2(a, b) a##b
#define ENGINE_MENTION(T, ...) const ::Engine::Type& ReflectedType(T**);

#define ENGINE_MAKE_RECORD(T, BaseType, ...)                                                                           \
    ENGINE_TABLE(                                                                                                      \
        __COUNTER__, T,                                                                                                \
        (::Engine::MakeRecord<EngineT, BaseType>(#T, {ENGINE_EACH_FIELD(EngineT __VA_OPT__(, ) __VA_ARGS__)})))

// The members stand in scope, so their list needs no treatment one by one.
#define ENGINE_MAKE_ENUM(E, ...)                                                                                       \
    ENGINE_TABLE(__COUNTER__, E, (::Engine::MakeEnum<EngineEnum>(#E, #__VA_ARGS__, {__VA_ARGS__})),                    \
                 using EngineEnum = E;                                                                                 \
                 using enum E;)

// The function's body stands in a template, so that it is compiled only in the one file that makes the type.
#define ENGINE_TABLE(number, T, made, ...) ENGINE_TABLE_2(number, T, made, __VA_ARGS__)
#define ENGINE_TABLE_2(number, T, made, ...)                                                                           \
    const ::Engine::Type& ReflectedType(T**);                                                                          \
    template <class EngineT> struct EngineTable##number {                                                              \
        [[gnu::used]] friend const ::Engine::Type& ReflectedType(T**) {                                                \
            __VA_ARGS__                                                                                                \
            return ::Engine::Declared<EngineT> ? *::Engine::Declared<EngineT> : made;                                  \
        }                                                                                                              \
    };                                                                                                                 \
    [[maybe_unused]] static const bool engineDeclared##number =                                                        \
        ::Engine::Declare<EngineTable##number, T, ::Engine::IsIn(__FILE__, ENGINE_TYPES_OF)>();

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
