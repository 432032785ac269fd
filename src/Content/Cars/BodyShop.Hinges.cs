using Orvo.Content.Cars.Shaping;

namespace Orvo.Content.Cars;

/// <summary>How a part opens: around a line across the car.</summary>
/// <param name="Angle">Degrees around the axis to the right; below 0 the front rises.</param>
internal sealed record Hinge(Vector3 Place, float Angle, float Seconds, string Tag);

internal sealed partial class BodyShop
{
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
        var place = body.Find(View.Wrap, new Vector2(BumperEnd(true).Middle - 0.01f, top - 0.005f))?.Place ?? new Vector3(0, top, design.Body.Front);
        return new Hinge(place with { X = 0 }, -75, 0.9f, "Hood");
    }

    // A lamp that hides below its lid: the lid lies in the bonnet, the lamp's face looks ahead once it has risen.
    private void PopUpLamps()
    {
        if (PopUp is not { } lid) return;
        var (left, right) = (lid.Points.Min(point => point[0]), lid.Points.Max(point => point[0]));
        var (rear, front) = (lid.Points.Min(point => point[1]), lid.Points.Max(point => point[1]));
        var (x, width, high) = ((left + right) / 2, right - left - 0.02f, 0.15f);
        var top = bodyShell.Height(x, front) - 0.012f;
        var part = this[Slot.HeadLights];
        part.Add(Forms.Box(new Vector3(x, top - high / 2, (front + rear) / 2 - 0.005f), new Vector3(width, high, front - rear - 0.03f), 0.01f, 0).Both(), Swatch.Plastic);
        for (var i = 0; i < (variant == 1 ? 2 : 1); i++)
        {
            var radius = variant == 1 ? 0.052f : 0.062f;
            var place = new Vector3(variant == 1 ? x + (i - 0.5f) * width * 0.46f : x, top - high / 2, front - 0.016f);
            var lamp = new Solid();
            Light(lamp, place, Vector3.UnitZ, radius, variant == 2 ? Swatch.Fog : Swatch.HeadLight);
            Light(lamp, place * new Vector3(-1, 1, 1), Vector3.UnitZ, radius, variant == 2 ? Swatch.Fog : Swatch.HeadLight);
            part.Add(lamp);
        }
        // Where it shines from when it is up.
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
            lights.Add((Slot.HeadLights, Game.Vehicle.Tarvo_Light.LightType.HeadLight, new Vector3(side * x, top + 0.06f, front), Vector3.UnitZ));
    }
}
