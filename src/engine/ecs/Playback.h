#pragma once

#include "engine/ecs/CommandBuffer.h"
#include "engine/ecs/EntityStore.h"

#include <optional>

namespace Engine {

// Makes the changes that a command buffer has recorded. Each entity moves once, straight to the table where all its
// commands lead, and those that go the same way move together, column by column.
class Playback {
public:
    explicit Playback(EntityStore& store) : m_Store(store) {}
    void Run(CommandBuffer& commands);

private:
    using Command = CommandBuffer::Command;
    using Kind = CommandBuffer::Kind;
    struct Change {
        Engine::Entity Entity;
        Table* From; // nothing: not yet created
        Table* To;
        bool Doomed;
    };
    struct Way {
        Table* From;
        Table* To;
        std::vector<Entity> Entities;
    };

    void Play(Command* begin, Command* end);
    void Plan(Command& command);
    Change* ChangeOf(Entity entity, Kind kind);
    Table* Step(Table* from, Kind kind, ComponentId type);
    void MoveAll();
    void Write(Command& command);

    EntityStore& m_Store;
    std::vector<Change> m_Changes;
    std::vector<int> m_ChangeOf; // by entity index; -1: none
    std::vector<Way> m_Ways;     // kept for their memory
    std::vector<Entity> m_Doomed;
    std::vector<Entity> m_Placed; // their matrices are due
    struct {
        Table* From;
        CommandBuffer::Kind Kind;
        ComponentId Type;
        Table* To;
    } m_LastStep{};
};

} // namespace Engine
