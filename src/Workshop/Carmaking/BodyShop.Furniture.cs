using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>What driver and passenger look at and touch.</summary>
internal sealed partial class BodyShop
{
    /// <summary>The face of the dashboard: a strip in the cabin's accent, vents, and a radio in the middle.</summary>
    /// <param name="corner">Half the width, the upper edge, and where the face stands.</param>
    private void Fascia(Vector3 corner)
    {
        var (half, y, z) = (corner.X, corner.Y - 0.095f, corner.Z);
        var part = this[Slot.Base];
        part.Add(Forms.Box(new Vector3(0, y, z + 0.004f), new Vector3(2 * half - 0.06f, 0.062f, 0.03f), 0.008f), design.Trim.Fascia);
        foreach (var x in (ReadOnlySpan<float>)[half - 0.12f, 0.1f])
        {
            part.Add(Forms.Box(new Vector3(x, y, z - 0.008f), new Vector3(0.15f, 0.05f, 0.024f), steps: 0).Both(), Swatch.Black);
            foreach (var row in (ReadOnlySpan<float>)[-0.012f, 0, 0.012f])
                part.Add(Forms.Box(new Vector3(x, y + row, z - 0.02f), new Vector3(0.13f, 0.003f, 0.006f), steps: 0).Both(), Swatch.Satin);
        }
        var radio = new Vector3(0, y - 0.085f, z - 0.004f);
        part.Add(Forms.Box(radio, new Vector3(0.24f, 0.085f, 0.04f), steps: 0), Swatch.Piano);
        part.Add(Forms.Box(radio - new Vector3(0, -0.004f, 0.021f), new Vector3(0.14f, 0.055f, 0.004f), steps: 0), Swatch.Screen);
        part.Add(Forms.Lathe(radio + new Vector3(0.095f, 0, -0.02f), -Vector3.UnitZ, [new(0, 0.016f), new(0.018f, 0.014f), new(0.018f, 0)], 8).Both(),
            Swatch.Satin);
    }

    /// <summary>
    /// The dials that others see through the windows, under a low hood. The driver's own instruments stand in front of them and hide them from him.
    /// </summary>
    /// <param name="edge">The upper edge of the dashboard's face, in front of the driver.</param>
    private void Binnacle(Vector3 edge)
    {
        const float Half = 0.165f, Side = 0.04f, Highest = 0.05f, UnderEye = 0.25f;
        var (part, height) = (this[Slot.Base], Math.Clamp(Eye.Y - UnderEye - edge.Y, 0, Highest));
        List<(Vector3, Vector3, Vector3)> across = [];
        foreach (var (x, down) in new[] { (-Half - Side, height), (-Half, 0), (Half, 0), (Half + Side, height) })
            across.Add((edge + new Vector3(x, -down, 0), -Vector3.UnitZ, Vector3.UnitY));
        part.Add(Forms.Strip(across, [new(-0.16f, -0.01f), new(-0.06f, height * 0.8f), new(0.03f, height), new(0.036f, height - 0.01f), new(-0.01f, height - 0.016f),
            new(-0.16f, -0.01f)]), Swatch.Cloth);
        var (foot, top) = (-0.055f, height - 0.012f);
        var face = edge + new Vector3(0, (foot + top) / 2, -0.004f);
        part.Add(Forms.Box(face, new Vector3(2 * Half, top - foot, 0.02f), steps: 0), Swatch.Piano);
        foreach (var x in (ReadOnlySpan<float>)[-0.08f, 0.08f])
            part.Add(Forms.Lathe(face + new Vector3(x, 0, -0.011f), -Vector3.UnitZ, [new(0, 0.036f), new(0.004f, 0.034f), new(0.001f, 0.03f)], 12),
                Swatch.Satin);
    }

    /// <summary>The tunnel between the seats with the gear lever and the handbrake.</summary>
    /// <param name="face">Where the face of the dashboard stands along the car.</param>
    private void Console(float face)
    {
        var (part, seat, top) = (this[Slot.Base], design.Trim.SeatRows[0], Math.Max(Floor + 0.31f, design.Trim.SeatHeight - 0.04f));
        part.Add(Forms.Box(new Vector3(0, (Floor + top) / 2, seat + 0.32f), new Vector3(0.2f, top - Floor, 0.95f), 0.04f), Swatch.Plastic);
        var lever = new Vector3(0, top, Math.Min(seat + 0.58f, face - 0.16f));
        var knob = lever + new Vector3(0, 0.13f, -0.025f);
        part.Add(Forms.Lathe(lever - new Vector3(0, 0.004f, 0), Vector3.UnitY, [new(0, 0.055f), new(0.03f, 0.022f), new(0.05f, 0.01f)], 8, true),
            Swatch.Leather);
        part.Add(Forms.Tube([lever, knob], 0.007f, 5), Swatch.Chrome);
        part.Add(Forms.Pebble(knob, new Vector3(0.042f, 0.05f, 0.042f), 2.3f, 0, 8, 5), design.Trim.Fascia);
        part.Add(Forms.Tube([new(0.05f, top, seat + 0.12f), new(0.05f, top + 0.06f, seat + 0.38f)], 0.014f, 6), Swatch.Leather);
    }

    /// <summary>Armrests with a handle, on panels in the colour of the seats.</summary>
    /// <param name="face">Where the face of the dashboard stands along the car.</param>
    private void Doors(float face)
    {
        var (part, seat) = (this[Slot.Base], design.Trim.SeatRows[0]);
        var (from, to) = (seat + 0.06f, face - 0.05f);
        // The wall follows the outline of the cabin, so the panel stands where the cabin is narrowest.
        var wall = Math.Min(HalfAt(from), HalfAt(to)) - 0.006f;
        var (middle, length, y) = ((from + to) / 2, to - from, design.Trim.SeatHeight + 0.14f);
        part.Add(Forms.Box(new Vector3(wall, y + 0.03f, middle), new Vector3(0.016f, 0.22f, length), 0.007f).Both(), design.Trim.Seats);
        part.Add(Forms.Box(new Vector3(wall - 0.035f, y, middle - 0.04f), new Vector3(0.07f, 0.05f, length * 0.8f), 0.022f).Both(), Swatch.Leather);
        Vector3[] handle = [new(wall - 0.02f, y + 0.1f, to - 0.2f), new(wall - 0.03f, y + 0.1f, to - 0.14f), new(wall - 0.02f, y + 0.1f, to - 0.08f)];
        part.Add(Forms.Tube(handle, 0.007f, 5).Both(), Swatch.Chrome);
    }

    /// <summary>The rear mirror hangs under the upper edge of the windscreen, far enough ahead or aside for the driver to see all of it.</summary>
    private void RearMirror()
    {
        // How far it hangs above the driver's eyes and below the ceiling, and how far aside of him it may be for each metre ahead.
        const float Over = 0.165f, Room = 0.05f, Widest = 0.94f;
        var (ahead, size) = (0.52f, new Vector2(0.21f, 0.05f));
        while (ahead > 0.38f && Ceiling(0, Eye.Z + ahead) < Eye.Y + Over + Room) ahead -= 0.02f;
        var (x, z) = (Math.Min(Eye.X + ahead * Widest - size.X * 0.56f, 0), Eye.Z + ahead);
        var glass = new Vector3(x, Math.Min(Eye.Y + Over, Ceiling(x, z) - Room), z);
        var part = this[Slot.Base];
        part.Add(Forms.Tube([new(x, Ceiling(x, z - 0.02f) - FrameDepth, z - 0.02f), glass], 0.008f, 5), Swatch.Plastic);
        part.Add(Forms.Pebble(glass, new Vector3(size * new Vector2(1.1f, 1.32f), 0.035f), 5, 0, 12, 4), Swatch.Plastic);
        part.Add(Forms.Box(glass - new Vector3(0, 0, 0.0165f), new Vector3(size * 0.9f, 0.004f), steps: 0), Swatch.Mirror);
        AddGlass(Slot.Base, glass - new Vector3(0, 0, 0.0185f), size);
    }
}
