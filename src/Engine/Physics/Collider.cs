namespace Orvo.Engine.Physics;

/// <summary>A solid or sensing shape on a scene object.</summary>
public abstract partial class Collider : Component
{
}
