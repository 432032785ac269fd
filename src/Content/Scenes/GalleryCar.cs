/*
 * Builds a show car from two curved skins, four wheels and a projected shade beneath. Shell makes
 * each skin by placing rings of points at stations along Z, sized by the curves Deck, Width and
 * Roof, and joining ring to ring. Meshes and most materials are static and shared by all cars;
 * Build makes a new paint for each, so a change to that paint stays with one car.
 */
namespace Orvo.Content;

/// <summary>A smooth coupe of few parts, to judge paint and glass by.</summary>
public static class GalleryCar
{
    private const int Around = 20;
    private static readonly float[] Stations = [-2.2f, -2.14f, -2f, -1.7f, -1.3f, -0.9f, -0.4f, 0.1f, 0.6f, 1f, 1.4f, 1.75f, 2f, 2.12f, 2.18f];
    /// <summary>
    /// The curves map a place along the car to a height or half width. They must stand above Body
    /// and Cabin, whose initialisers evaluate them at once.
    /// </summary>
    private static readonly Curve Deck = Curve.Through((-2.2f, 0.55f), (-2.1f, 0.88f), (-1.6f, 0.97f), (-0.5f, 0.93f), (0.7f, 0.9f), (1.5f, 0.78f), (2f, 0.64f), (2.18f, 0.42f));
    private static readonly Curve Width = Curve.Through((-2.2f, 0.7f), (-2f, 0.86f), (-1.3f, 0.93f), (0, 0.89f), (1.3f, 0.92f), (1.9f, 0.82f), (2.18f, 0.55f));
    private static readonly Curve Roof = Curve.Through((-1.75f, 0.9f), (-1.1f, 1.2f), (-0.3f, 1.32f), (0.2f, 1.27f), (0.95f, 0.86f));
    private static readonly Mesh Body = Shell(Stations, z => (Width.Evaluate(z), 0.22f, Deck.Evaluate(z)), 3.2f);
    /// <summary>
    /// The cabin's floor at 0.78 lies below the deck, which is roughly 0.86 to 0.97 high along this
    /// stretch, so its lower edge is hidden in the body.
    /// </summary>
    private static readonly Mesh Cabin = Shell([-1.75f, -1.5f, -1.1f, -0.7f, -0.3f, 0.1f, 0.4f, 0.7f, 0.95f], z => (0.72f - 0.1f * MathF.Abs(z + 0.3f), 0.78f, Roof.Evaluate(z)), 2.8f);
    private static readonly Mesh Tyre = Shapes.Cylinder(0.33f, 0.33f, 0.23f, 24);
    private static readonly Mesh Rim = Shapes.Cylinder(0.23f, 0.23f, 0.24f, 10);
    private static readonly Material Shade = new Material("Projector/Multiply").Set("_Color", new Color(0, 0, 0, 0.7f)).Set("_ShadowTex", GalleryStreet.Draw(64, 128, GalleryStreet.UnderCar));
    private static readonly Material Rubber = new Material("Lit").Set("_Color", Color.Hex("#1A1A1C")).Set("_Smoothness", 0.25f);
    private static readonly Material Metal = new Material("Lit").Set("_Color", Color.Hex("#C8CCD2")).Set("_Metallic", 1).Set("_Smoothness", 0.75f);
    private static readonly Material Glass = new Material("Brenk/CarShaders/CarWindows").Set("_Color", new Color(0.04f, 0.05f, 0.06f, 0.8f));

    public static SceneObject Build(SceneObject parent, Color color)
    {
        var car = new SceneObject("Car", parent);
        var paint = new Material("Brenk/CarShaders/CarPaint").Set("_Color", color);
        GalleryStreet.Put(car, "Body", Body, paint, Vector3.Zero);
        GalleryStreet.Put(car, "Cabin", Cabin, Glass, Vector3.Zero);
        foreach (var x in (ReadOnlySpan<float>)[-0.82f, 0.82f])
            foreach (var z in (ReadOnlySpan<float>)[-1.32f, 1.3f])
            {
                var wheel = GalleryStreet.Put(car, "Tyre", Tyre, Rubber, new Vector3(x, 0.33f, z));
                // Turns the cylinder's axis from upright to across the car. With radius 0.33 and
                // the hub at 0.33 the tyre just touches the ground.
                wheel.Transform.LocalAngles = new Vector3(0, 0, 90);
                GalleryStreet.Put(wheel.Object, "Rim", Rim, Metal, new Vector3(0, x > 0 ? -0.005f : 0.005f, 0), Shadows.Off);
            }
        var shade = new SceneObject("Shade", car);
        // Looks straight down from 0.5 and reaches 0.8, thus 0.3 below the ground. It spans 5.2 by
        // about 2.5 around a car of 4.38 by 1.86.
        shade.Transform.LocalPosition = new Vector3(0, 0.5f, 0);
        shade.Transform.LocalAngles = new Vector3(90, 0, 0);
        shade.Add<Projector>(projector =>
        {
            (projector.HalfHeight, projector.Aspect, projector.Far, projector.Mask) = (2.6f, 0.48f, 0.8f, ~(1 << GalleryStreet.CarLayer));
            projector.Material = Shade;
        });
        // Puts the parts on the layer that the projector's mask leaves out, which keeps the shade
        // off the car itself. It has to come after the last part is added.
        foreach (var part in car.GetInChildren<MeshRenderer>()) part.Object.Layer = GalleryStreet.CarLayer;
        return car;
    }

    /// <summary>A closed skin over cross sections: half width, bottom and top by place along the car.</summary>
    private static Mesh Shell(float[] stations, Func<float, (float Width, float Bottom, float Top)> section, float squareness)
    {
        // Each ring has 21 points for 20 sides; the last repeats the first, so the joining loop
        // needs no wrap.
        var positions = new Vector3[stations.Length * (Around + 1)];
        for (var i = 0; i < stations.Length; i++)
        {
            var (width, bottom, top) = section(stations[i]);
            for (var j = 0; j <= Around; j++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * j / Around);
                // Traces a superellipse: squareness 2 is a plain ellipse and more pushes the
                // corners out. At 45 degrees 0.707 becomes 0.805 for 3.2. The power takes the
                // absolute value, since a negative base would give NaN, and CopySign restores the
                // side.
                var x = MathF.CopySign(MathF.Pow(MathF.Abs(sin), 2 / squareness), sin);
                var y = MathF.CopySign(MathF.Pow(MathF.Abs(cos), 2 / squareness), cos);
                positions[i * (Around + 1) + j] = new Vector3(x * width, (top + bottom) / 2 + y * (top - bottom) / 2, stations[i]);
            }
        }
        var triangles = new List<int>();
        for (var i = 0; i < stations.Length - 1; i++)
            for (var j = 0; j < Around; j++)
            {
                var a = i * (Around + 1) + j;
                var b = a + Around + 1;
                triangles.AddRange([a, b, b + 1, a, b + 1, a + 1]);
            }
        // Closes both ends with a fan of 18 triangles from the ring's first point. The two ends
        // look opposite ways, so their winding is reversed.
        foreach (var (ring, faces) in new[] { (0, 1), (stations.Length - 1, -1) })
            for (var j = 1; j < Around - 1; j++)
            {
                var a = ring * (Around + 1);
                triangles.AddRange(faces > 0 ? [a, a + j, a + j + 1] : [a, a + j + 1, a + j]);
            }
        var mesh = new Mesh { Name = "Shell", Positions = positions, Triangles = [[.. triangles]] };
        mesh.ComputeNormals();
        return mesh;
    }
}
