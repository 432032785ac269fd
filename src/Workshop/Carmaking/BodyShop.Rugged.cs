/*
 * Builds the fittings for rough ground and adds them to the front, rear, side and roof slots, with
 * variant choosing the form of each. One pass does it all: it looks up a point on the body's skin
 * at the middle of each bumper, then places bar, winch, lamps and step by fixed offsets from these
 * two points. The sills follow the path from Skirt instead, and the roof parts take their heights
 * from cabinShell. +Z points to the car's front, so parts at the tail reach outwards with negative
 * Z.
 */
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>The bumpers, sills and roofs that a car for rough ground can have instead of its stock ones, from variant 1 on.</summary>
internal sealed partial class BodyShop
{
    /// <summary>
    /// Expects variant 1 to 3. A 0 is not turned away here: it would get the black bar, the step
    /// and, through the last else, the beam.
    /// </summary>
    private void RuggedExtras()
    {
        var (front, rear) = (BumperEnd(front: true), BumperEnd(front: false));
        var (height, size) = (design.Trim.BumperHeight, design.Trim.BumperSize);
        // If the search finds no skin, the point falls back to the centre line at the body's end,
        // so the offsets below have a base either way.
        var nose = body.Find(View.Wrap, new Vector2(front.Middle - 0.01f, height))?.Place ?? new Vector3(0, height, design.Body.Front);
        var tail = body.Find(View.Wrap, new Vector2(rear.Middle + 0.01f, height))?.Place ?? new Vector3(0, height, design.Body.Rear);
        // A larger bumper pushes the bar further out: a size of 0.2 puts it 0.19 ahead of the
        // nose.
        var ahead = nose + new Vector3(0, 0, size * 0.7f + 0.05f);

        // A bull bar, then a winch, then spotlights: each variant also has what the one before it has.
        List<Vector3> bar = [ahead + new Vector3(-0.52f, -0.02f, -0.04f), ahead + new Vector3(-0.48f, 0.34f, 0), ahead + new Vector3(0, 0.38f, 0.01f),
            ahead + new Vector3(0.48f, 0.34f, 0), ahead + new Vector3(0.52f, -0.02f, -0.04f)];
        var pipe = variant == 1 ? Swatch.Chrome : Swatch.Black;
        this[Slot.Front].Add(Forms.Tube(bar, 0.027f, 6), pipe);
        this[Slot.Front].Add(Forms.Tube([ahead + new Vector3(-0.5f, 0.17f, -0.01f), ahead + new Vector3(0.5f, 0.17f, -0.01f)], 0.02f, 6), pipe);
        if (variant >= 2)
        {
            // The winch stands on the bumper, which keeps its number plate.
            var winch = nose + new Vector3(0, size / 2 + 0.055f, size * 0.31f);
            foreach (var x in (ReadOnlySpan<float>)[-0.19f, 0.19f])
                this[Slot.Front].Add(Forms.Box(winch + new Vector3(x, 0, 0), new Vector3(0.09f, 0.12f, 0.13f), 0.02f), Swatch.Dark);
            // The drum runs from -0.15 to 0.15. The blocks' inner faces lie at 0.19 - 0.045 =
            // 0.145, so its ends sink 0.005 into them.
            this[Slot.Front].Add(Forms.Lathe(winch + new Vector3(-0.15f, 0, 0), Vector3.UnitX,
                [new(0, 0.045f), new(0.02f, 0.045f), new(0.02f, 0.036f), new(0.28f, 0.036f), new(0.28f, 0.045f), new(0.3f, 0.045f)], 12), Swatch.Steel);
        }
        if (variant == 3)
        {
            foreach (var x in (ReadOnlySpan<float>)[0.14f, 0.36f]) SpotLamps(Slot.Front, ahead + new Vector3(x, 0.49f, 0.02f), 0.085f, 0.05f);
        }
        // The step hangs below the bumper, clear of the number plate.
        var step = tail + new Vector3(0, -size / 2 - 0.035f, -size * 0.62f);
        if (variant == 1)
            this[Slot.Rear].Add(Forms.Tube([step + new Vector3(-0.54f, 0.06f, 0.03f), step + new Vector3(-0.52f, 0, 0), step + new Vector3(-0.46f, 0, -0.07f),
                step + new Vector3(0.46f, 0, -0.07f), step + new Vector3(0.52f, 0, 0), step + new Vector3(0.54f, 0.06f, 0.03f)], 0.03f, 6), Swatch.Chrome);
        // In variant 1 the board ends at 0.45 to each side, inside the corners of the chrome tube
        // at 0.46.
        this[Slot.Rear].Add(Forms.Box(step, new Vector3(variant == 1 ? 0.9f : 1.1f, 0.05f, 0.14f), 0.02f), variant == 3 ? Swatch.Steel : Swatch.Plastic);
        if (variant >= 2)
        {
            foreach (var x in (ReadOnlySpan<float>)[-0.36f, 0.36f])
                this[Slot.Rear].Add(Forms.Box(step + new Vector3(x, 0.05f, 0.04f), new Vector3(0.05f, 0.11f, 0.05f), 0.01f), Swatch.Dark);
            // The bar passes under the step and beyond its rear edge at -0.07, then turns up into
            // the ball.
            this[Slot.Rear].Add(Forms.Tube([step + new Vector3(0, -0.03f, 0.05f), step + new Vector3(0, -0.03f, -0.12f), step + new Vector3(0, 0.02f, -0.13f)],
                0.022f, 6), Swatch.Steel);
            this[Slot.Rear].Add(Forms.Pebble(step + new Vector3(0, 0.035f, -0.13f), new Vector3(0.05f), 2, 0, 10, 6), Swatch.Chrome);
        }

        // Reversing lights, for places without street lamps.
        if (variant == 3 && detail.Fine)
            foreach (var side in (ReadOnlySpan<int>)[1, -1])
                Light(this[Slot.Rear], step + new Vector3(side * 0.46f, 0.01f, -0.075f), -Vector3.UnitZ, 0.055f, Swatch.ReverseLight);

        var skirt = Skirt(0.02f);
        // The shift in X must come before Both, which adds the opposite side. After it, one tube
        // would move outwards and the other inwards.
        if (variant == 1) this[Slot.Sides]
            .Add(Forms.Tube([.. skirt.Select(point => point.Place + new Vector3(0.06f, -0.015f, 0))], 0.03f, 6).Both(), Swatch.Chrome);
        else if (variant == 2)
            this[Slot.Sides].Add(Forms.Strip(skirt, [new(-0.04f, 0.012f), new(0.14f, 0.004f), new(0.14f, -0.026f), new(-0.04f, -0.03f)]).Both(),
                Swatch.Plastic);
        else
        {
            // A beam strong enough to carry the car when it sits on a rock.
            this[Slot.Sides].Add(Forms.Strip(skirt, [new(-0.04f, 0.03f), new(0.13f, 0.03f), new(0.15f, 0.014f), new(0.15f, -0.05f), new(0.13f, -0.066f),
                new(-0.04f, -0.066f)]).Both(), Swatch.Silver);
            // Its top stands 0.006 above the beam's at 0.03, and its lower edge at 0.028 is sunk,
            // so no gap shows.
            this[Slot.Sides].Add(Forms.Strip(skirt, [new(0.02f, 0.036f), new(0.12f, 0.036f), new(0.12f, 0.028f), new(0.02f, 0.028f)]).Both(), Swatch.Black);
        }

        // Without exactly three roof values the car keeps the parts added so far and gets none on
        // the roof.
        if (design.Seams.Roof is not [var roofFront, var roofRear, var half]) return;
        // With half = 0.5 the lamps come at 0.1 and 0.3; the next step reaches 0.5 and ends the
        // loop.
        if (variant == 1)
            for (var x = half * 0.2f; x < half; x += half * 0.4f)
                SpotLamps(Slot.Roof, new Vector3(x, cabinShell.Height(x, roofFront - 0.05f) + 0.095f, roofFront - 0.05f), 0.075f, 0.04f);
        if (variant != 2) return;
        // A luggage rack made of tubes.
        var rack = new List<Patch>();
        var topRail = 0.11f;
        // Measures up from the roof at that very x and z, so points on a curved roof keep their
        // clearance.
        Vector3 Over(float x, float z, float up) => new(x, cabinShell.Height(x, z) + up, z);
        foreach (var up in (ReadOnlySpan<float>)[0.05f, topRail])
            rack.Add(Forms.Tube([Over(-half, roofFront, up), Over(half, roofFront, up), Over(half, roofRear, up), Over(-half, roofRear, up)], 0.013f, 5,
                closed: true));
        // Both ends count, so seven bars divide the rack into six equal gaps, and the even ones
        // get posts.
        for (var i = 0; i <= 6; i++)
        {
            var z = Maths.Lerp(roofFront, roofRear, i / 6f);
            rack.Add(Forms.Tube([Over(-half, z, 0.05f), Over(half, z, 0.05f)], 0.01f, 4));
            // The posts start 0.01 below the skin, so that they meet the roof without a gap.
            if (i % 2 == 0) rack.Add(Forms.Tube([Over(half, z, -0.01f), Over(half, z, topRail)], 0.012f, 4).Both());
        }
        this[Slot.Roof].Add(Forms.Join(rack), Swatch.Black);
    }
}
