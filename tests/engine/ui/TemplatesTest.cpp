/*
 * Loads templates by label, builds each one under a test canvas, checks its parts and destroys it
 * before the next. The first test looks at the interface: the size of text, the size of what a
 * thumb can hit, and whether the log complained. The second looks at effects, items and skills,
 * whose pictures in the world must not catch taps. The services are set up before a template is
 * built and outlive the trees.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/TestCanvas.h"
#include "engine/ui/Text.h"
#include "levels/GoalComponent.h"
#include "tables/Services.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// What the log complains about while this exists.
struct Complaints {
    std::string Lines;
    // The listener keeps a pointer to this object, so it has to be removed before the object goes,
    // and the object must stay where it is. Lines is declared first and so is ready when the first
    // message comes.
    int Id = EngineLog::AddListener([this](LogType type, const std::string& line, const std::string&) {
        if (type != LogType::Log) Lines += line + "\n";
    });
    ~Complaints() { EngineLog::RemoveListener(Id); }
};

// What a finger finds of a control: its own picture and those in it.
Float2 TouchedSize(const Object& control) {
    Float2 size;
    for (const Image* image : control.GetAllInChildren<Image>()) {
        const Float2 one = image->Owner().Rectangle->Size();
        // Width and height are taken apart: pictures of 120 × 40 and 60 × 110 give 120 × 110.
        if (image->RaycastTarget) size = {std::max(size.X, one.X), std::max(size.Y, one.Y)};
    }
    return size;
}

TEST(Templates, OfTheInterfaceAreSoundReadableAndLargeEnoughForAThumb) {
    TestCanvas canvas;
    Dusktide::Services services(canvas.Top);
    services.Add(Dusktide::Game::Goal); // the main screen listens to it
    // Made after the services, so that what they log while being set up does not count.
    const Complaints complaints;
    std::vector<std::string> templates = AssetStore::Addresses({"UI"});
    for (const std::string& address : AssetStore::Addresses({"UIPrefab"})) templates.push_back(address);
    EXPECT_FALSE(templates.empty());
    for (const std::string& address : templates) {
        const auto loaded = AssetStore::Load(address).As<Template>();
        // An asset that is no template is passed over.
        if (!loaded) continue;
        Object& tree = loaded->Instantiate(canvas.Top);
        for (const Text* text : tree.GetAllInChildren<Text>(true))
            EXPECT_GE(text->Size, 28) << address << ": " << text->Owner().Path();
        for (const Selectable* control : tree.GetAllInChildren<Selectable>()) {
            const Float2 size = TouchedSize(control->Owner());
            EXPECT_GE(std::min(size.X, size.Y), 100) << address << ": " << control->Owner().Path();
        }
        tree.Destroy();
    }
    EXPECT_EQ(complaints.Lines, "");
}

// Effects on the ground lie below what a tap on the field finds.
TEST(Templates, OfEffectsAndSkillsLetTapsThroughToTheField) {
    TestCanvas canvas;
    const Dusktide::Services services(canvas.Top);
    std::vector<std::string> templates = AssetStore::Addresses({"Effect"});
    for (const char* label : {"Item", "Skill"})
        for (const std::string& address : AssetStore::Addresses({label})) templates.push_back(address);
    int pictures = 0;
    for (const std::string& address : templates) {
        const auto loaded = AssetStore::Load(address).As<Template>();
        if (!loaded) continue;
        Object& tree = loaded->Instantiate(canvas.Top);
        for (const Image* image : tree.GetAllInChildren<Image>(true)) {
            const auto* layer = image->Owner().GetInParents<Canvas>();
            if (!layer || !layer->InWorld || layer->Layer < 0) continue;
            ++pictures;
            EXPECT_FALSE(image->RaycastTarget) << address << ": " << image->Owner().Path();
        }
        tree.Destroy();
    }
    // Without this the test would also pass if the filter above let no picture through.
    EXPECT_GT(pictures, 0);
}

} // namespace
