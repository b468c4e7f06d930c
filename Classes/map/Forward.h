#pragma once

// Maps and what stands on them, by name.

namespace Hollowmere {

class ActionShape;
class Camera;
class ImageShape;
class Layer;
class NavigateMeth;
class ParticleShape;
class PopulaceShape;
class Scene;
class SceneWithRole;
class Shape;
class WalkTile;

} // namespace Hollowmere
