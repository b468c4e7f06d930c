#pragma once

// Forward declarations of maps and of what stands on them.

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
