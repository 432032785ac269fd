using Orvo.Engine.Graphics;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Views;
using Orvo.Tests.Engine.Graphics;

namespace Orvo.Tests.Workshop.Carmaking;

/// <summary>Cars as they are really drawn.</summary>
public sealed class CarPictureTests : WholeGame
{
    // One test for all: what was uploaded for one window is lost with it.
    [Fact]
    public void Merged_cars_look_like_those_in_pieces_each_keeps_its_own_colour_and_no_two_parts_or_paints_look_alike()
    {
        using var window = HiddenWindow.Open(320, 180, out var problem);
        Assert.SkipWhen(window is null, problem);
        using var target = new RenderTexture(640, 360);
        new SceneObject("Sky").Add<Sky>().Look = SkyLook.Day;
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.Target, camera.FieldOfView) = (target, 35);
        camera.Transform.Position = new Vector3(4, 1.8f, 6);
        camera.Transform.LookAt(new Vector3(0, 0.5f, 0));

        // Everything counts as near.
        Quality.DetailDistance = 100;
        var (pieces, merged) = (Photograph(camera, isMerged: false), Photograph(camera, isMerged: true));
        Assert.InRange(Differences(pieces, merged), 0, 60);
        Assert.True(pieces.Distinct().Count() > 100, "There is nothing to see.");

        Assert.Equal("", string.Join("; ", AlikePaints(camera)));

        camera.Enabled = false;
        PaintAtOnce();
        Assert.Equal("", string.Join("; ", CarList.All.SelectMany(static car => Twins(car.Id))));
    }

    private static byte[] Photograph(Camera camera, bool isMerged)
    {
        var car = CarSkin.Show(CarLook.Stock("TOKARI_SARN").With(TunningType.splr, 2), null, skin => skin.IsMerged = isMerged);
        // Merged cars throw a plainer shadow.
        foreach (var part in car.Object.GetInChildren<MeshRenderer>(hidden: true))
            (part.Enabled, part.Shadows) = (part.Enabled && part.Shadows != Shadows.Only, Shadows.Off);
        for (var frame = 0; frame < 3; frame++) Loop.Advance(0.02);
        camera.Render();
        car.Object.Destroy();
        return camera.Target!.Read().Pixels!;
    }

    /// <summary>Kinds of paint that a buyer cannot tell apart on his car.</summary>
    private static IEnumerable<string> AlikePaints(Camera camera)
    {
        // How many pixels have to differ, of some 60,000 that show paint.
        const int Least = 1500;
        var car = CarSkin.Show("TOKARI_SARN");
        camera.FieldOfView = 18;
        var seen = new List<byte[]>();
        for (var kind = 0; kind < CarPaintManager.Instance.GetConfigsCount(); kind++)
        {
            car.Wear(car.Look with { Paint = new Coat(Color.Hex("#F27A1A"), kind) });
            Loop.Advance(0.02);
            camera.Render();
            var picture = camera.Target!.Read().Pixels!;
            for (var other = 0; other < seen.Count; other++)
                if (Differences(picture, seen[other]) is < Least and var differences) yield return $"{other} = {kind}: {differences}";
            seen.Add(picture);
        }
        car.Object.Destroy();
    }

    /// <summary>How many pixels are of clearly another colour.</summary>
    private static int Differences(byte[] one, byte[] other)
    {
        var count = 0;
        for (var i = 0; i < one.Length; i += 4)
            if (Math.Abs(one[i] - other[i]) > 24 || Math.Abs(one[i + 1] - other[i + 1]) > 24 || Math.Abs(one[i + 2] - other[i + 2]) > 24) count++;
        return count;
    }

    private static void PaintAtOnce()
    {
        var cars = CarList.All.Take(10).Select(static entry => CarSkin.Show(entry.Id, null, static skin => skin.IsSimple = true)).ToArray();
        for (var i = 0; i < cars.Length; i++) cars[i].Choose(cars[i].Look with { Paint = new Coat(Shade(i)) });
        var paints = cars.Select(static car => car.DrawVinyls(useAsync: true)).ToArray();
        Until(() => Array.TrueForAll(paints, static paint => paint.IsCompleted));
        for (var i = 0; i < cars.Length; i++)
        {
            var paint = cars[i].Visuals!.GetInChildren<MeshRenderer>().First(static part => part.Material!.Name == "Car body").Material!;
            var baked = ((RenderTexture)paint.GetTexture("_MainTex")!).Read();
            var middle = (baked.Width * baked.Height / 2 + baked.Width / 2) * 4;
            var seen = new Vector3(baked.Pixels![middle], baked.Pixels[middle + 1], baked.Pixels[middle + 2]) / 255;
            Assert.InRange(Vector3.Distance(seen, new Vector3(Shade(i).R, Shade(i).G, Shade(i).B)), 0, 0.02f);
            cars[i].Object.Destroy();
        }

        static Color Shade(int number) => Color.FromHsv(number / 10f, 0.9f, 0.9f);
    }

    /// <summary>Parts for the same place that a buyer cannot tell apart in the shop's pictures of them.</summary>
    private static IEnumerable<string> Twins(string id)
    {
        // How many pixels have to differ, of 72,000. The shape of a mirror alone takes more.
        const int Least = 60;
        using var target = new RenderTexture(376, 192);
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.Enabled, camera.Target, camera.FieldOfView) = (false, target, TuningView.Lens);
        var car = CarSkin.Show(id);
        // Without accessories: those are things of their own.
        foreach (var kind in CarPartsTests.Kinds.Skip(1))
        {
            Assets.Load<TuningView[]>("Camera/TuningViews")!.First(view => view.Index == (int)kind).Place(camera.Transform, car.Transform, car.CarConfig);
            var seen = new List<byte[]>();
            for (var number = 0; number < car.CarConfig.CountAt(Array.IndexOf(CarPartsTests.Kinds, kind)); number++)
            {
                car.ReplaceOnePart(kind, number);
                // Some lamps hide below a lid.
                if (kind == TunningType.hLights) car.Open(1);
                Loop.Advance(0.02);
                camera.Render();
                var picture = target.Read().Pixels!;
                for (var other = 0; other < seen.Count; other++)
                {
                    var differences = Differences(picture, seen[other]);
                    if (differences < Least) yield return $"{id} {kind} {other} = {number}: {differences}";
                }
                seen.Add(picture);
            }
            car.ReplaceOnePart(kind, 0);
        }
        car.Object.Destroy();
        camera.Object.Destroy();
    }
}
