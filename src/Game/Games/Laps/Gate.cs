using Orvo.Game.Match.Party;
using Orvo.Game.Match.Pickups;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Laps;

/// <summary>Three holes side by side across the road, each with a picture. The player takes one by driving through.</summary>
public sealed class Gate : Component
{
    public const int HolesCount = 3;

    /// <summary>Metres across the road, where the map names no other width.</summary>
    public const float Width = 21;
    private const float Height = 3;

    /// <summary>Metres: a car that moves further in one step was put somewhere else.</summary>
    private const float Leap = 8;

    private readonly SpriteRenderer[] views = new SpriteRenderer[HolesCount];

    /// <summary>How far beyond the gate the car was a step ago, in metres; negative while it was before it.</summary>
    private float? before;

    public static Gate Make(SceneObject thing, float width)
    {
        thing.Transform.LocalScale = new Vector3(width / Width, 1, 1);
        PartyLooks.Put(thing, "HoleGate");
        var gate = thing.Add<Gate>();
        for (var hole = 0; hole < HolesCount; hole++)
        {
            var view = new SceneObject($"Hole {hole}", thing);
            view.Transform.LocalPosition = new Vector3(MiddleOf(hole), Height, 0);
            gate.views[hole] = view.Add<SpriteRenderer>(static picture => (picture.FacesCamera, picture.PixelsPerMetre, picture.SortOffset) = (true, 34, 1));
        }
        return gate;
    }

    public Vector3 PlaceOf(int hole) => Transform.PointToWorld(new Vector3(MiddleOf(hole), 0, 0));

    /// <param name="kinds">The parts in its holes; null for an empty gate.</param>
    public void Show(IReadOnlyList<BoosterType>? kinds)
    {
        for (var hole = 0; hole < HolesCount; hole++) views[hole].Sprite = kinds is null ? null : PickupLooks.GetBoosterIcon(kinds[hole]);
    }

    /// <summary>Follows a car from step to step.</summary>
    /// <returns>The hole through which it has come in this step; null for none.</returns>
    public int? Look(Vector3 car)
    {
        var own = Transform.PointToLocal(car);
        var (last, now) = (before, own.Z);
        before = now;
        return last < 0 && now >= 0 && now - last < Leap && MathF.Abs(own.X) < Width / 2 && MathF.Abs(own.Y) < 2 * Height ? HoleAt(own.X) : null;
    }

    internal static int HoleAt(float x) => Math.Clamp((int)MathF.Floor((x / Width + 0.5f) * HolesCount), 0, HolesCount - 1);

    private static float MiddleOf(int hole) => ((hole + 0.5f) / HolesCount - 0.5f) * Width;
}
