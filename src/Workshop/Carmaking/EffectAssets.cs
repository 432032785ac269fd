/*
 * Models a cat and a fist out of simple forms and makes them available under fixed names. Register
 * adds the fist to the assets and sets up a template that gives a place its cat, with the mesh
 * taken from CatShape. Both builders collect forms in a Solid, each with the swatch that colours
 * it, and return the Details mesh of that Solid.
 */
using Orvo.Game.Car.Looks;
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>Shapes for effects: a fist, and the cat on the dashboard.</summary>
internal static class EffectAssets
{
    public static void Register()
    {
        Assets.Add("Effects/Fist", Fist);
        Template.Register("CommonParts/Cat", static place =>
        {
            // The renderer goes onto an inactive child and CatBehaviour onto the place itself, so
            // the object with the behaviour is not the one that is switched off. The behaviour is
            // given both the child and its renderer.
            var cat = new SceneObject("Shown", place) { Active = false };
            var body = cat.Add<MeshRenderer>(static shown => (shown.Mesh, shown.Material) = (CatShape.Value, CarMaterials.Details));
            place.Add<CatBehaviour>(made => (made._parent, made.Body) = (cat, body));
        });
    }

    /// <summary>
    /// Built at the first use and then kept, so each cat's renderer is given the same Mesh.
    /// </summary>
    internal static readonly Lazy<Mesh> CatShape = new(Cat);

    // The cat that sits on the dashboard and looks at the driver: a hand high, ginger and white, with its tail round its feet.
    private static Mesh Cat()
    {
        var cat = new Solid();
        cat.Add(Forms.Pebble(new Vector3(0, 0.055f, 0.01f), new Vector3(0.105f, 0.115f, 0.12f), 2.2f, 0.25f, 14, 8), Swatch.Amber);
        cat.Add(Forms.Pebble(new Vector3(0, 0.09f, -0.012f), new Vector3(0.078f, 0.12f, 0.075f), 2, 0.1f, 14, 8), Swatch.Amber);
        cat.Add(Forms.Pebble(new Vector3(0, 0.086f, -0.034f), new Vector3(0.045f, 0.085f, 0.045f), 2, 0.1f, 10, 6), Swatch.White);
        cat.Add(Forms.Pebble(new Vector3(0, 0.168f, -0.028f), new Vector3(0.088f, 0.074f, 0.076f), 2.3f, 0, 16, 10), Swatch.Amber);
        cat.Add(Forms.Pebble(new Vector3(0, 0.155f, -0.06f), new Vector3(0.04f, 0.026f, 0.026f), 2, 0, 10, 6), Swatch.White);
        cat.Add(Forms.Pebble(new Vector3(0, 0.163f, -0.073f), new Vector3(0.011f, 0.008f, 0.008f), 2, 0, 6, 4), Swatch.Red);
        // The factor mirrors ears, eyes and front legs across x = 0; heights and depths are the
        // same on both sides. The ears lean outwards by 0.35 in 1, about 19 degrees.
        foreach (var x in (ReadOnlySpan<int>)[-1, 1])
        {
            cat.Add(Forms.Lathe(new Vector3(x * 0.027f, 0.19f, -0.026f), Vector3.Normalize(new Vector3(x * 0.35f, 1, 0)), [new(0, 0.017f), new(0.034f, 0)], 8),
                Swatch.Amber);
            cat.Add(Forms.Pebble(new Vector3(x * 0.019f, 0.174f, -0.061f), new Vector3(0.015f, 0.017f, 0.01f), 2, 0, 8, 6), Swatch.Green);
            // The face looks towards -z, so the pupil's middle lies 0.0045 farther that way than
            // the eye's, to show in front of the green.
            cat.Add(Forms.Pebble(new Vector3(x * 0.019f, 0.174f, -0.0655f), new Vector3(0.005f, 0.014f, 0.006f), 2, 0, 6, 4), Swatch.Black);
            cat.Add(Forms.Tube([new Vector3(x * 0.02f, 0.09f, -0.04f), new Vector3(x * 0.021f, 0.008f, -0.046f), new Vector3(x * 0.021f, 0.006f, -0.062f)],
                0.0105f, 8), Swatch.White);
        }
        // The tail starts behind the body at z = 0.06, passes it on the +x side and ends beside
        // the front feet.
        cat.Add(Forms.Tube([new Vector3(0.02f, 0.012f, 0.06f), new Vector3(0.065f, 0.012f, 0.045f), new Vector3(0.075f, 0.012f, 0),
            new Vector3(0.055f, 0.012f, -0.04f), new Vector3(0.03f, 0.014f, -0.055f)], 0.01f, 8), Swatch.Amber);
        return cat[Finish.Details]!;
    }

    // A left hand that hits forwards.
    private static Mesh Fist()
    {
        var fist = new Solid();
        fist.Add(Forms.Box(new Vector3(0, 0, -0.06f), new Vector3(0.62f, 0.5f, 0.42f), 0.12f, 2), Swatch.Plastic);
        fist.Add(Forms.Tube([new Vector3(0, 0, -0.2f), new Vector3(0, 0, -0.62f)], 0.19f, 12), Swatch.Plastic);
        for (var i = 0; i < 4; i++)
        {
            // Centres the four fingers on x = 0: i = 0 to 3 gives -0.2325, -0.0775, 0.0775 and
            // 0.2325. The two middle knuckles stand 0.03 higher than the outer ones.
            var (x, y) = ((i - 1.5f) * 0.155f, i is 0 or 3 ? 0.005f : 0.035f);
            fist.Add(Forms.Box(new Vector3(x, y + 0.1f, 0.14f), new Vector3(0.15f, 0.3f, 0.26f), 0.06f, 2), Swatch.Plastic);
            fist.Add(Forms.Box(new Vector3(x, y - 0.11f, 0.11f), new Vector3(0.145f, 0.2f, 0.24f), 0.06f, 2), Swatch.Plastic);
        }
        fist.Add(Forms.Box(new Vector3(0.05f, -0.2f, 0.2f), new Vector3(0.42f, 0.15f, 0.17f), 0.065f, 2, Maths.AxisAngle(Vector3.UnitZ, -12)), Swatch.Plastic);
        return fist[Finish.Details]!;
    }
}
