using Orvo.Engine.Animation;
using Orvo.Game.Data;

namespace Orvo.Game.People.Bodies;

/// <summary>Where an item that is an object of its own hangs on the body.</summary>
public class PartPivot(SkinPartType part, Transform pivot)
{
    public SkinPartType Part { get; } = part;
    public Transform Pivot { get; } = pivot;
}

/// <summary>The root of a body: its bones, and a renderer for each place that wears something.</summary>
public sealed class Skin : Component
{
    public BodyIk FullBodyBipedIK = null!;

    /// <summary>In the order of <see cref="SkinPartType"/>; all share one skeleton.</summary>
    public List<SkinnedRenderer> SkinMeshRenderers = [];
    /// <summary>The whole dressed body as one simple mesh: for its picture from afar, and for its shadow.</summary>
    public SkinnedRenderer? FromAfar;
    public HandPoser LeftHand = null!;
    public HandPoser RightHand = null!;

    /// <summary>The dark spot on the ground below the feet of somebody who does not sit.</summary>
    public SceneObject? ShadowProjector;
    public PartPivot[] PartPivots = [];

    /// <summary>What the right hand holds.</summary>
    private SceneObject? thing;

    /// <summary>Puts a thing into the right hand, in place of what it held.</summary>
    /// <param name="template">The thing's middle is where the hand holds it. Null for an empty hand.</param>
    public void Take(string? template)
    {
        if (thing.Alive()?.Name == template) return;
        thing.Alive()?.Destroy();
        thing = template is null ? null : Template.Create(template, RightHand.Object);
    }

    /// <summary>The body is in the picture while one of these is.</summary>
    public IReadOnlyList<MeshRenderer> Renderers => FromAfar is null ? SkinMeshRenderers : [.. SkinMeshRenderers, FromAfar];
}
