#include "battle/buffs/Buffs.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitData.h"
#include "battle/units/UnitFactory.h"
#include "engine/ecs/Transform.h"
#include "engine/ui/Collider2D.h"
#include "framework/utility/Random.h"
#include "tables/Constant.h"

namespace Dusktide {

// A zombie that can't be killed and goes where its object goes, for humans to shoot at.
class FakeTarget final : public Component {
    void OnStart() override {
        if (!MapSystem::DataValid) return;
        m_Entity = UnitFactory::SpawnUnitEntity(Constant::PlayerZombieTeamId, Constant::DefaultZombieUnitId,
                                                Owner().WorldPosition());
        World::Current().Add(m_Entity, LockHp{m_Entity, -1});
    }
    void OnUpdate() override {
        const Float3 at = Owner().WorldPosition();
        if (Translation* place = Edit<Translation>(m_Entity)) place->Value = {at.X, at.Y, at.Y * Constant::YRatio};
    }
    void OnDestroy() override {
        if (Exists(m_Entity)) World::Current().Destroy(m_Entity); // nobody could ever kill it
    }

    Entity m_Entity;
};
REFLECT_DERIVED(FakeTarget, Component)

// Is there in some games and not in others.
class RandomActive final : public Component {
public:
    double Probability = 0.5;

private:
    void OnCreate() override {
        if (!KorvaneFramework::Runtime::Utility::Random::Probability(Probability)) Owner().SetActive(false);
    }
};
REFLECT_DERIVED(RandomActive, Component, Probability)

// Drawn with a shape that says where it stands, but not meant to be touched.
class DisableColliderOnLoad final : public Component {
    void OnStart() override {
        if (auto* collider = Get<PolygonCollider2D>()) collider->SetEnabled(false);
    }
};
REFLECT_DERIVED(DisableColliderOnLoad, Component)

} // namespace Dusktide
