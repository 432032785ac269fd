namespace Orvo.Game.Car.Driving;

/// <summary>The smoke of one tyre: thick where it rises, thin and wide as it drifts away.</summary>
public static class TyreSmoke
{
    /// <summary>The wheel decides how much smoke comes, how long it stays, and its colour.</summary>
    public static Particles Make(SceneObject wheel, int number) => new SceneObject("Smoke", wheel).Add<Particles>(smoke =>
    {
        (smoke.Material, smoke.ReceivesShadows) = (new Material("Particles/Smoke"), true);
        (smoke.Emits, smoke.Rate, smoke.Most, smoke.Seed) = (false, 0, 260, number + 1);
        (smoke.Shape, smoke.ShapeSize, smoke.Speed) = (EmitterShape.Sphere, new Vector3(0.12f), new Spread(0.2f, 0.9f));
        (smoke.Angle, smoke.Spin, smoke.Drag, smoke.Inherit) = (new Spread(0, 360), new Spread(-50, 50), 0.75f, 0.35f);
        (smoke.Force, smoke.ForceInWorld) = (new Vector3(0.5f, 0.9f, 0), true);
        smoke.SizeOverLife = Curve.Through((0, 1), (0.12f, 2.6f), (1, 6));
        smoke.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.14f, Color.White.WithAlpha(0.8f)),
            new(0.4f, Color.White.WithAlpha(0.4f)), new(1, Color.White.WithAlpha(0)));
    });
}
