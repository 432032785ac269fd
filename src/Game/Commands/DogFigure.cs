using Orvo.Game.Match.Party;

namespace Orvo.Game.Commands;

/// <summary>The parts of a dog, each with its joint at its origin; legs in the order front right, front left, hind right, hind left.</summary>
public sealed record DogFigure(Transform Body, Transform Head, Transform Tail, Transform[] Legs)
{
    private const float HipHeight = 0.78f;
    private static readonly (float X, float Z)[] Hips = [(0.38f, 0.85f), (-0.38f, 0.85f), (0.38f, -1), (-0.38f, -1)];

    public static DogFigure Build(SceneObject dog)
    {
        var body = Part("DogBody", dog, Vector3.Zero);
        return new DogFigure(body, Part("DogHead", body.Object, new Vector3(0, 1.62f, 1.35f)), Part("DogTail", body.Object, new Vector3(0, 1.3f, -1.25f)),
            [.. Hips.Select(hip => Part("DogLeg", dog, new Vector3(hip.X, HipHeight, hip.Z)))]);
    }

    private static Transform Part(string shape, SceneObject parent, Vector3 place)
    {
        var part = new SceneObject(shape, parent);
        PartyLooks.Put(part, shape);
        part.Transform.LocalPosition = place;
        return part.Transform;
    }
}
