using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>How a part opens: around a line across the car.</summary>
/// <param name="Angle">Degrees around the axis to the right; below 0 the front rises.</param>
/// <param name="Seconds">How long it takes to open.</param>
/// <param name="Tag">By this name the game opens and closes the part.</param>
internal sealed record Hinge(Vector3 Place, float Angle, float Seconds, string Tag);

internal sealed partial class BodyShop
{
    /// <summary>The lid of a lamp that hides in the bonnet, if the car has such lamps. Ordinary lamps are no panels of their own.</summary>
    private Area? PopUp => design.Areas.FirstOrDefault(area => area.Panel == Slot.HeadLights);

    /// <summary>The hinge of a slot's part, if the part moves.</summary>
    public Hinge? Hinge(Slot slot)
    {
        if (slot == Slot.HeadLights && PopUp is { } lid)
        {
            var z = lid.Points.Min(point => point[1]);
            return new Hinge(new Vector3(0, bodyShell.Height(lid.Points.Average(point => point[0]), z), z), -32, 0.6f, "HL");
        }
        if (slot != Slot.Hood) return null;
        if (HoodBox(design) is { } hood) return new Hinge(new Vector3(0, bodyShell.Height(0.3f, hood.Rear), hood.Rear), -48, 1.1f, "Hood");
        // A flap in the nose opens upwards.
        var flap = design.Areas.First(area => area.Panel == Slot.Hood);
        var top = flap.Points.Max(point => point[1]);
        var place = body.Find(View.Wrap, new Vector2(BumperEnd(front: true).Middle - 0.01f, top - 0.005f))?.Place ?? new Vector3(0, top, design.Body.Front);
        return new Hinge(place with { X = 0 }, -75, 0.9f, "Hood");
    }

    // Lamps that hide in the bonnet: the lid is part of the bonnet's surface, and the lamp below it looks ahead once it has risen.
    private void PopUpLamps()
    {
        if (PopUp is not { } lid) return;
        var (left, right) = (lid.Points.Min(point => point[0]), lid.Points.Max(point => point[0]));
        var (rear, front) = (lid.Points.Min(point => point[1]), lid.Points.Max(point => point[1]));
        var (x, width, height) = ((left + right) / 2, right - left - 0.02f, 0.15f);
        var top = bodyShell.Height(x, front) - 0.012f;
        var part = this[Slot.HeadLights];
        part.Add(Forms.Box(new Vector3(x, top - height / 2, (front + rear) / 2 - 0.005f), new Vector3(width, height, front - rear - 0.03f), 0.01f, 0).Both(),
            Swatch.Plastic);
        var lamps = !detail.Fine ? 0 : variant == 1 ? 2 : 1;
        for (var i = 0; i < lamps; i++)
        {
            var radius = lamps == 2 ? 0.052f : 0.062f;
            var place = new Vector3(lamps == 2 ? x + (i - 0.5f) * width * 0.46f : x, top - height / 2, front - 0.016f);
            foreach (var side in (ReadOnlySpan<int>)[1, -1])
                Light(part, place * new Vector3(side, 1, 1), Vector3.UnitZ, radius, variant == YellowLamps ? Swatch.Fog : Swatch.HeadLight);
        }
        // The light shines from where the raised lamp stands.
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
            lights.Add((Slot.HeadLights, Game.Car.Driving.Tarvo_Light.LightType.HeadLight, new Vector3(side * x, top + 0.06f, front), Vector3.UnitZ));
    }

    // Under the bonnet: an engine with what belongs to it, or room for two bags where the engine sits behind the seats.
    private void EngineBay()
    {
        if (HoodBox(design) is not { } hood) return;
        var panel = design.Areas.First(area => area.Panel == Slot.Hood && area.View == View.Top);
        var (front, rear) = (hood.Front - 0.05f, hood.Rear + 0.05f);
        List<Vector2> edge = [new(0, front)];
        foreach (var point in panel.Points.Where(point => point[0] > 0).OrderByDescending(point => point[1]))
            edge.Add(new Vector2(point[0] - 0.045f, Math.Clamp(point[1], rear, front)));
        edge.Add(new Vector2(0, rear));
        var (walls, floor) = Tub([.. edge], Floor, 0.03f);
        var part = this[Slot.Base];
        part.Add(walls, Swatch.Dark);
        part.Add(floor, design.EngineBehind ? Swatch.Carpet : Swatch.Black);
        if (design.EngineBehind) return;

        var (middle, half) = (Maths.Lerp(rear, front, 0.48f), hood.Half * 0.8f);
        var length = Math.Min(0.6f, (front - rear) * 0.5f);
        // The engine, its cover and the ribs on that; at its sides a box with a yellow lid and a white tank; and a beam behind the nose.
        Block(0, middle, 0.46f, length, 0.2f, 0.07f, Swatch.Dark);
        Block(0, middle, 0.32f, length * 0.86f, 0.05f, 0.03f, design.Trim.Rugged ? Swatch.Silver : Swatch.Red);
        foreach (var x in (ReadOnlySpan<float>)[-0.09f, 0, 0.09f]) Block(x, middle, 0.022f, length * 0.74f, 0.05f, 0.024f, Swatch.Dark);
        Block(half - 0.1f, rear + 0.14f, 0.2f, 0.16f, 0.16f, 0.05f, Swatch.Plastic);
        Block(half - 0.1f, rear + 0.14f, 0.12f, 0.1f, 0.16f, 0.047f, Swatch.Yellow);
        Block(-half + 0.08f, rear + 0.13f, 0.13f, 0.12f, 0.14f, 0.05f, Swatch.White);
        Block(0, front - 0.04f, half * 1.5f, 0.06f, 0.05f, 0.045f, Swatch.Plastic);
        part.Add(Forms.Tube([Top(0.15f, middle, 0.1f), Top(0.3f, middle + length * 0.3f, 0.1f), Top(half * 0.72f, front - 0.16f, 0.1f)], 0.036f, 8),
            Swatch.Rubber);
        part.Add(Forms.Tube([Top(-half, rear + 0.3f, 0.05f), Top(-half * 0.6f, rear + 0.26f, 0.045f), Top(half * 0.6f, rear + 0.26f, 0.045f),
            Top(half, rear + 0.3f, 0.05f)], 0.013f, 6), Swatch.Steel);

        void Block(float x, float z, float width, float depth, float height, float below, Swatch swatch)
        {
            var top = new[] { (-1, -1), (-1, 1), (1, -1), (1, 1) }.Min(side => bodyShell.Height(x + side.Item1 * width / 2, z + side.Item2 * depth / 2)) - below;
            // At the sides a box ends above the wheel wells, which lie higher than the floor.
            if (MathF.Abs(x) + width / 2 > WellDepth)
                height = Math.Min(height, top - Math.Max(Bottom(Floor, z - depth / 2), Bottom(Floor, z + depth / 2)) + 0.01f);
            if (height > 0.02f) part.Add(Forms.Box(new Vector3(x, top - height / 2, z), new Vector3(width, height, depth), 0.015f), swatch);
        }

        Vector3 Top(float x, float z, float below) => new(x, bodyShell.Height(x, z) - below, z);
    }
}
