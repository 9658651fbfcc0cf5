/*
 * Bakes the particle table for drawing. Each sprite name becomes its UV data and a colour, and the
 * same table then gives SpriteSheetParticleSystem its starting values.
 */
#include "battle/effects/ReadOnlyParticleData.h"

#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "tables/sprites/EcsParticleDatabase.h"

namespace Dusktide {

void ReadOnlyParticleData::BakeParticle(const EcsParticleDatabase& particles) {
    SpriteSheetParticleData = {};
    for (int id = 0; const EcsParticleSystem::SpriteSheetParticle& particle : particles.SpriteSheetParticle) {
        std::vector<SpriteFrameEcsData> frames;
        for (const std::string& sprite : particle.Sprites) {
            // The number of frames so far is the index of this sprite, so three sprites with one
            // colour get that colour, White and White.
            const Color color = frames.size() < particle.Colors.size() ? particle.Colors[frames.size()] : White;
            frames.push_back({ReadOnlySpriteData::Find(sprite), color});
        }
        // Rows are numbered from 0 here, while the update looks frames up by Id, so both must
        // agree.
        SpriteSheetParticleData.Push(id++, frames);
    }
    EcsParticleSystem::SpriteSheetParticleSystem::GenerateParticleComponent(particles.SpriteSheetParticle);
}

} // namespace Dusktide
