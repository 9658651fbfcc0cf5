/*
 * Gives each drawing test a target of its own, bound and cleared before the test body runs, whose
 * pixels can be read back.
 */
#pragma once

#include "engine/draw/Device.h"

#include <gtest/gtest.h>

// Red sits in the lowest byte and alpha in the highest.
inline constexpr uint32_t Red = 0xFF0000FF, Green = 0xFF00FF00, Blue = 0xFFFF0000, Black = 0xFF000000;

// 100 × 100 black pixels to draw on, one unit each.
struct Surface : testing::Test {
    void SetUp() override {
        ASSERT_TRUE(Engine::Device::StartHidden());
        Target = std::make_unique<Engine::RenderTarget>(Engine::Int2{100, 100});
        Target->Bind();
        Engine::Device::Clear({100, 100}, {0, 0, 0, 1});
    }

    static constexpr Engine::Float4x4 View = Engine::Float4x4::Orthographic(0, 100, 0, 100, -1, 1);
    std::unique_ptr<Engine::RenderTarget> Target;
};
