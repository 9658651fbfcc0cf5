/*
 * Plays a command buffer against the store in batches that end at each clone. Within a batch all
 * commands are planned first, then the entities move to their final tables, then values are
 * written, and doomed entities go last. The plan lives in m_Changes, found through m_ChangeOf, and
 * MoveAll uses up both, so the next batch starts empty. m_Placed gathers entities across the
 * batches, because a matrix can depend on parents that a later batch puts in place.
 */
#include "engine/ecs/Playback.h"

#include "engine/ecs/Transform.h"

namespace Engine {

void Playback::Run(CommandBuffer& commands) {
    if (commands.Empty()) return;
    ++m_Store.Clock;
    // The remembered step holds plain table pointers, which are not kept from one run to the next.
    // An empty memory never matches, as Plan only steps from a table that is there.
    m_LastStep = {};
    Command* start = commands.Begin();
    Command* const end = commands.End();
    for (Command* command = start; command != end; command = command->Next()) {
        if (command->Kind != Kind::Clone) continue;
        Play(start, command); // a clone is of what the original is at this point
        start = command->Next();
        const Entity original = *static_cast<const Entity*>(command->Value());
        if (!m_Store.IsReserved(command->Target)) continue;
        // The original may have been destroyed by the batch just played; then the reserved target
        // can't become anything and is given up.
        if (!m_Store.Exists(original)) {
            m_Store.Forget(command->Target);
            continue;
        }
        const std::vector<Entity> copies = m_Store.Clone(original, command->Target);
        m_Placed.insert(m_Placed.end(), copies.begin(), copies.end());
    }
    Play(start, end);
    for (Entity entity : m_Placed) FillLocalToWorld(m_Store, entity);
    m_Placed.clear();
    commands.Clear();
}

void Playback::Play(Command* begin, Command* end) {
    for (Command* command = begin; command != end; command = command->Next()) Plan(*command);
    MoveAll();
    for (Command* command = begin; command != end; command = command->Next()) Write(*command);
    // Commands recorded before the Destroy have been carried out by now, so the values they handed
    // over go down with the entity; those recorded after it were dropped in Plan.
    m_Store.Destroy(m_Doomed);
    m_Doomed.clear();
}

// Finds out where each entity ends up, and drops the commands that come too late.
void Playback::Plan(Command& command) {
    Change* change = ChangeOf(command.Target, command.Kind);
    if (!change || change->Doomed) return command.Drop();
    switch (command.Kind) {
    case Kind::Create:
        change->To = &m_Store.TableFor(*static_cast<const Archetype*>(command.Value()));
        break;
    case Kind::Destroy:
        change->Doomed = true;
        m_Doomed.push_back(command.Target);
        break;
    case Kind::Add:
    case Kind::Remove:
        // Rare components don't lie in tables, so they have no say in where the entity goes; Write
        // adds and removes them.
        if (ComponentType::Of(command.Type).IsRare) break;
        change->To = Step(change->To, command.Kind, command.Type);
        break;
    default:
        break;
    }
}

// The pointer holds only until the next call, which may grow m_Changes. A reserved entity gets its
// change from its Create; a command that comes before that finds nothing and is dropped.
Playback::Change* Playback::ChangeOf(Entity entity, Kind kind) {
    Table* table = m_Store.TableOf(entity);
    if (!table && !m_Store.IsReserved(entity)) return nullptr;
    if (static_cast<size_t>(entity.Index) >= m_ChangeOf.size()) m_ChangeOf.resize(entity.Index + 1024, -1);
    int& change = m_ChangeOf[entity.Index];
    if (change < 0) {
        if (!table && kind != Kind::Create) return nullptr;
        change = static_cast<int>(m_Changes.size());
        m_Changes.push_back({entity, table, table, false});
    }
    return &m_Changes[change];
}

// Neighbouring commands mostly do the same to entities of the same table.
Table* Playback::Step(Table* from, Kind kind, ComponentId type) {
    if (m_LastStep.From != from || m_LastStep.Kind != kind || m_LastStep.Type != type)
        m_LastStep = {from, kind, type, kind == Kind::Add ? &m_Store.With(*from, type) : &m_Store.Without(*from, type)};
    return m_LastStep.To;
}

void Playback::MoveAll() {
    size_t ways = 0, way = 0;
    for (const Change& change : m_Changes) {
        m_ChangeOf[change.Entity.Index] = -1;
        // Adding a component and removing it again leads back to the same table, so nothing has to
        // move.
        if (change.From == change.To) continue;
        const auto isWay = [&](const Way& other) { return other.From == change.From && other.To == change.To; };
        // The way of the previous change is tried first, and the search covers only the first
        // `ways` entries: those behind them are left from earlier batches.
        if (way >= ways || !isWay(m_Ways[way]))
            way = std::find_if(m_Ways.begin(), m_Ways.begin() + ways, isWay) - m_Ways.begin();
        if (way == ways) {
            if (ways++ == m_Ways.size()) m_Ways.emplace_back();
            m_Ways[way].From = change.From;
            m_Ways[way].To = change.To;
        }
        m_Ways[way].Entities.push_back(change.Entity);
    }
    m_Changes.clear();
    const ComponentId matrix = IdOf<LocalToWorld>();
    for (size_t i = 0; i < ways; ++i) {
        auto& [from, to, entities] = m_Ways[i];
        m_Store.Move(entities, from, *to);
        if (to->Has(matrix) && !(from && from->Has(matrix)))
            m_Placed.insert(m_Placed.end(), entities.begin(), entities.end());
        entities.clear();
    }
}

// Where the component isn't there in the end, its values no longer matter.
void Playback::Write(Command& command) {
    if (command.Kind < Kind::Add) return;
    const ComponentType& type = ComponentType::Of(command.Type);
    if (type.IsRare && command.Kind == Kind::Add) m_Store.AddRare(command.Target, command.Type);
    // The entity already stands in its final table. Add 5, Remove, Add 7 finds the component each
    // time and writes 5, zeros, then 7; Add 5, Remove finds none in the end, so both are dropped.
    void* component = m_Store.Find(command.Target, command.Type);
    if (!component) return command.Drop();
    if (type.IsRare && command.Kind == Kind::Remove) {
        m_Store.RemoveRare(command.Target, command.Type);
        return command.Drop();
    }
    if (command.Kind == Kind::Append) {
        static_cast<BufferStorage*>(component)->Append(command.Value(), type.ElementSize);
    } else {
        // A buffer component may own memory, which would leak if its storage were overwritten
        // before being freed.
        if (type.ElementSize) static_cast<BufferStorage*>(component)->Free();
        if (command.Kind == Kind::Remove) // and added again later
            std::memset(component, 0, type.Size);
        else if (type.Size)
            std::memcpy(component, command.Value(), type.Size);
        command.Kind = Kind::Dropped; // the table owns the value now
    }
    m_Store.MarkWritten(command.Target, command.Type);
}

} // namespace Engine
