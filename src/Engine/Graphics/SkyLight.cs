namespace Orvo.Engine.Graphics;

/// <summary>What a sky means for the things below it.</summary>
internal static class SkyLight
{
    /// <summary>How much of the air's glow falls on the sides that face the sun, and is missing on the others.</summary>
    private const float SideGlow = 0.3f;

    /// <summary>Writes sun, fill light and haze.</summary>
    /// <param name="castsShadows">What the scene's own sun says; without one, whether the sky's sun is strong enough for shadows to show.</param>
    public static void Fill(SkyLook look, ref FrameBlock frame, out bool castsShadows)
    {
        var (pitch, heading) = (look.SunHeight * Maths.ToRadians, look.SunHeading * Maths.ToRadians);
        var direction = new Vector3(MathF.Sin(heading) * MathF.Cos(pitch), MathF.Sin(pitch), MathF.Cos(heading) * MathF.Cos(pitch));
        var color = look.SunColor.ToLinear() * look.SunStrength;
        castsShadows = look.SunStrength > 0.05f;
        foreach (var light in Light.Shown)
        {
            if (light.Kind != LightKind.Sun) continue;
            direction = -light.Transform.Forward;
            // A light of strength 1 shines like the sun of a sky with its usual strength, 3.
            color = light.Color.ToLinear() * (light.Strength * 3);
            castsShadows = light.CastsShadows;
            break;
        }
        var (top, horizon, ground) = (look.Top.ToLinear(), look.Horizon.ToLinear(), look.Ground.ToLinear());
        frame.SunDirection = new Vector4(direction, 0);
        frame.SunColor = color;
        frame.SkyFill = (top * 0.6f + horizon * 0.4f) * (look.Fill * 1.5f);
        frame.GroundFill = (ground * 0.8f + horizon * 0.12f) * (look.Fill * 1.2f);
        // Around a low sun the sky itself is a large, warm lamp: walls in the shade still tell where the light comes from.
        var glow = look.Glow.ToLinear() * (look.Fill * SideGlow * Math.Min(1, look.SunStrength / 2));
        var least = Vector4.Min(frame.SkyFill, frame.GroundFill) * 0.9f;
        frame.SideFill = Vector4.Min(glow, least);
        frame.Haze = ToLight(look.Horizon);
        // The shader takes 2 to the power of minus the square: half is left at the haze's distance.
        frame.Haze.W = look.HazeDistance > 0 ? 1 / look.HazeDistance : 0;
        frame.HazeGlow = ToLight(look.Glow);
        // Smooth things mirror their surroundings at full strength. In which colours these come is for the renderer to say.
        frame.Night = new Vector4(look.Night, 1, 0, 0);
    }

    /// <summary>The light that the display's curve turns into this colour; see Shaders/Output.glsl.</summary>
    public static Vector4 ToLight(Color color)
    {
        return new Vector4(Part(color.R), Part(color.G), Part(color.B), 1);

        static float Part(float display) => 0.155f * display / (1.019f - Math.Min(display, 0.94f));
    }
}
