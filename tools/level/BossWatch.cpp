/*
 * Plays a level while watching its boss: saves pictures of chosen seconds and prints a line when
 * his intent changes and every five seconds. WatchBoss sorts the texts into times for pictures and
 * orders, then hands Watch::Follow to the player of levels as a callback. Each call of Follow
 * finds the boss, obeys the orders that are due, points the camera and reports. It counts its own
 * calls as time, so it must be called once per frame.
 */
#include "level/BossWatch.h"

#include "battle/bosses/Boss.h"
#include "battle/bosses/Organs.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "engine/draw/Camera.h"
#include "engine/ecs/Transform.h"
#include "framework/core/Game.h"
#include "level/Field.h"
#include "level/LevelPlay.h"
#include "levels/touch/SpawnQuad.h"
#include "tables/Constant.h"
#include "tables/Words.h"
#include "ui/hud/HpBar.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>

using namespace Dusktide;

namespace {

struct Order {
    float Second;
    std::string Text;
};

class Watch {
public:
    explicit Watch(std::vector<Order> orders) : m_Orders(std::move(orders)) {}

    void Follow() {
        LevelPlay::SkipTalk();
        const float now = static_cast<float>(m_Frame++) / LevelPlay::FrameRate;
        // The health bar tells who the boss is. If it goes away, the last boss known is kept, and
        // so is his last place, which still holds the camera.
        if (const auto* plate = FindInScene<EntityHpBar>()) m_Boss = plate->Value;
        if (const auto* at = TryGet<Translation>(m_Boss)) m_At = at->Value.Xy();
        // Exchanging the text for an empty one makes sure that an order is obeyed once. Orders
        // that are due in the same frame follow the sequence in which they were given.
        for (Order& order : m_Orders)
            if (!order.Text.empty() && now >= order.Second) Obey(std::exchange(order.Text, ""));
        SpawnQuad::Instance().SetVirtualCameraOrthographicSize(m_View);
        SpawnQuad::Instance().CameraTarget->SetWorldPosition({m_At.X + m_Look.X, m_At.Y + m_Look.Y, 0});
        const auto* intent = TryGet<BossIntent>(m_Boss);
        const char* name = Has<Dead>(m_Boss) ? "is dead" : intent ? intent->Name : "";
        constexpr int fiveSeconds = 5 * LevelPlay::FrameRate;
        // Names are compared and kept as pointers, so they must outlive the frame. The frame has
        // already been counted, so a remainder of 1 falls on 0, 5, 10 seconds and so on.
        if (name != std::exchange(m_Intent, name) || m_Frame % fiveSeconds == 1) Print(now);
    }

private:
    // Tries one form after the other; a text that fits none is taken for a squad and placed where
    // the boss is. With hp=0.25 a boss of 2000 is set to 500, whatever he had before. Without a
    // boss that order does nothing.
    void Obey(const std::string& text) {
        if (std::sscanf(text.c_str(), "view=%f", &m_View) == 1) return;
        if (std::sscanf(text.c_str(), "look=%f,%f", &m_Look.X, &m_Look.Y) == 2) return;
        if (text == "break") return BreakOne();
        float share;
        if (std::sscanf(text.c_str(), "hp=%f", &share) != 1) return PlaceSquad(text, m_At);
        if (auto* hp = World::Current().Edit<HPData>(m_Boss)) hp->Hp.CurrentValue = share * hp->Hp.OriginalValue;
    }

    // Picks the first node that isn't locked, or else the first sprout, and deals it the greatest
    // damage. With neither of them nothing happens.
    static void BreakOne() {
        std::vector<Entity> things = World::Current().Entities(With<ExistenceNodeTag>, Without<LockHp>);
        if (things.empty()) things = World::Current().Entities(With<SproutData>, Without<LockHp>);
        if (things.empty()) return;
        World::Current().Append(things[0], DamageEvent{.Damage = static_cast<float>(Constant::MaxDamage)});
    }

    // Silent until there is a boss with health. The horde is counted without its dead, and its
    // health is the sum of what the others have left.
    void Print(float now) const {
        const auto* hp = TryGet<HPData>(m_Boss);
        if (!hp) return;
        int zombies = 0;
        float health = 0;
        World::Current().ForEachInOrder(With<ZombieData>, Without<Dead>, [&](const TeamId&, const HPData& own) {
            ++zombies;
            health += own.Hp.CurrentValue;
        });
        std::printf("%5.1f s at %.1f,%.1f  health %.0f  horde %d with %.0f  %s\n", static_cast<double>(now),
                    static_cast<double>(m_At.X), static_cast<double>(m_At.Y), static_cast<double>(hp->Hp.CurrentValue),
                    zombies, static_cast<double>(health), *m_Intent == '[' ? Words(m_Intent).c_str() : m_Intent);
    }

    std::vector<Order> m_Orders;
    Entity m_Boss;
    Float2 m_At, m_Look;
    float m_View = 9;
    int m_Frame = 0;
    const char* m_Intent = "";
};

} // namespace

bool WatchBoss(int level, const char* file, const std::vector<std::string>& texts, Int2 pixels) {
    std::vector<float> shots;
    std::vector<Order> orders;
    for (const std::string& text : texts) {
        // atof stops at the colon: "12.5:hp=0.3" gives 12.5, and the order is what follows the
        // colon.
        const auto second = static_cast<float>(std::atof(text.c_str()));
        const size_t colon = text.find(':');
        if (colon == text.npos)
            shots.push_back(second);
        else
            orders.push_back({second, text.substr(colon + 1)});
    }
    if (shots.empty()) shots.push_back(1);
    LevelPlay play(pixels);
    play.Start(level, 1);
    Watch watch(std::move(orders));
    return LevelPlay::SaveRows(play.Shoot(shots, [&] { watch.Follow(); }), file);
}
