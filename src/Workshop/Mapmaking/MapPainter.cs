/*
 * Draws a map on the processor and returns it as a texture, in perspective or, with a Reach above
 * zero, as a plan from above. Paint first gathers everything: each piece is lit corner by corner
 * and turned into the axes of the eye, and its triangles are clipped and sifted into one list of
 * faces. Finish then fills these in parallel bands with a depth buffer and shrinks the result. The
 * order of the list matters, as reflections add to what was painted before them.
 */
namespace Orvo.Workshop.Mapmaking;

/// <summary>Where a picture of a map is taken from. Without an angle it is a plan: so many metres from its middle to its edge.</summary>
internal readonly record struct PainterView(Vector3 Eye, Vector3 Goal, float Angle, float Reach)
{
    /// <summary>
    /// The array needs at least six numbers: the eye, then the goal. The angle spans the picture
    /// from bottom to top, in degrees.
    /// </summary>
    public static PainterView From(float[] view, float angle = 55) =>
        new(new Vector3(view[0], view[1], view[2]), new Vector3(view[3], view[4], view[5]), angle, 0);

    public static PainterView Plan(float reach) => new(new Vector3(0, 800, 0), Vector3.Zero, 0, reach);
}

/// <summary>Paints a map into a picture, triangle by triangle, without a window or a graphics card.</summary>
internal sealed class MapPainter
{
    /// <summary>
    /// Samples along each side of a pixel. The fields width and height count samples, not pixels of
    /// the result.
    /// </summary>
    private const int Fineness = 2;
    /// <summary>
    /// In perspective nothing nearer than this is drawn, which keeps the division by depth in See
    /// away from zero.
    /// </summary>
    private const float Near = 0.6f;
    private const float SignGlow = 1.6f, FarthestImage = 220;
    private readonly int width;
    private readonly int height;
    private readonly PainterView view;
    private readonly SkyLook look;
    private readonly Vector3 right, up, ahead, sun, sunColor, skyFill, groundFill, haze;
    /// <summary>
    /// Samples per metre: everywhere in a plan, otherwise at a depth of one metre. A picture 600
    /// high has 1200 rows of samples, so a reach of 500 gives 1.2.
    /// </summary>
    private readonly float scale;
    private readonly List<Face> faces = [];

    /// <summary>A corner in the picture: its place, one over its depth, and its light and grain divided by the depth.</summary>
    private readonly record struct Dot(float X, float Y, float Inverse, Vector3 Light, Vector2 Uv);

    private readonly record struct Face(Dot A, Dot B, Dot C, Coat Coat);

    /// <summary>The pictures on a surface: what the light falls on, and what shines by itself; an image in wet ground only adds to what is there.</summary>
    private sealed record Coat(Texture? Grain, Texture? Glow, Vector3 GlowColor, bool IsImage);

    /// <summary>A corner before the eye.</summary>
    private readonly record struct Seen(Vector3 Place, Vector3 Light, Vector2 Uv);

    private MapPainter(PainterView view, SkyLook look, int width, int height)
    {
        (this.view, this.look, this.width, this.height) = (view, look, width * Fineness, height * Fineness);
        ahead = Vector3.Normalize(view.Goal - view.Eye);
        // A plan looks along the Y axis, where the cross product is zero and could not be
        // normalized.
        right = view.Reach > 0 ? Vector3.UnitX : Vector3.Normalize(Vector3.Cross(Vector3.UnitY, ahead));
        up = Vector3.Cross(ahead, right);
        scale = view.Reach > 0 ? this.height / 2f / view.Reach : this.height / 2f / MathF.Tan(view.Angle / 2 * Maths.ToRadians);
        var (pitch, heading) = (look.SunHeight * Maths.ToRadians, look.SunHeading * Maths.ToRadians);
        sun = new Vector3(MathF.Sin(heading) * MathF.Cos(pitch), MathF.Sin(pitch), MathF.Cos(heading) * MathF.Cos(pitch));
        var (top, horizon, ground) = (Linear(look.Top), Linear(look.Horizon), Linear(look.Ground));
        (sunColor, skyFill, groundFill) = (Linear(look.SunColor) * look.SunStrength, (top * 0.6f + horizon * 0.4f) * (look.Fill * 1.5f),
            (ground * 0.8f + horizon * 0.12f) * (look.Fill * 1.2f));
        haze = Light(look.Horizon);
    }

    /// <summary>
    /// Shine replaces the tangents of the map's own meshes, so one map must not be painted for two
    /// hours at once. The hour is an index into the Light of each piece.
    /// </summary>
    public static Texture Paint(MapModel map, float reach, SkyLook look, int hour, PainterView view, int width, int height)
    {
        var painter = new MapPainter(view, look, width, height);
        foreach (var piece in map.Pieces.Where(piece => piece.Sight != Sight.Mirror))
        {
            MapLight.Shine(piece.Mesh, piece.Light, hour);
            painter.Add(piece);
        }
        foreach (var piece in PropField.Merge(map, reach, new MapLight(map, look))) painter.Add(piece);
        if (map.Plan.Doll is { } doll) painter.Add(DollMaker.Portrait(doll));
        // Reflections come last, since they add to the finished ground and are tested against its
        // depth. A plan leaves them out.
        if (view.Reach <= 0)
            foreach (var piece in map.Pieces.Where(piece => piece.Sight == Sight.Mirror)) painter.AddImage(piece);
        return painter.Finish();
    }

    private static Vector3 Linear(Color color)
    {
        var light = color.ToLinear();
        return new Vector3(light.X, light.Y, light.Z);
    }

    /// <summary>The light that the display shows as this colour.</summary>
    private static Vector3 Light(Color color)
    {
        // Undoes Display in Finish: 0.5 becomes about 0.149, which Display turns back into 0.5.
        // The cap keeps values near 1 from growing huge, so 1 comes back as about 0.94.
        return new Vector3(Part(color.R), Part(color.G), Part(color.B));

        static float Part(float display) => 0.155f * display / (1.019f - Math.Min(display, 0.94f));
    }

    private void Add(MapPiece piece)
    {
        var material = MapMaterials.Find(piece.Material);
        var (mesh, own) = (piece.Mesh, Linear(material.GetColor("_Color")));
        var lamp = material.Has("_LampColor") ? Linear(material.GetColor("_LampColor")) : new Vector3(1, 0.57f, 0.21f);
        var corners = new Seen[mesh.Positions.Length];
        for (var i = 0; i < corners.Length; i++)
        {
            var (normal, baked) = (mesh.Normals[i], mesh.Tangents[i]);
            // The fill light goes by the slope: a flat roof takes skyFill, a wall half of each, an
            // underside groundFill. The tangents hold the baked sun in X and the lamps in Y, as
            // Shine put them.
            var light = Vector3.Lerp(groundFill, skyFill, normal.Y * 0.5f + 0.5f) + sunColor * (Math.Max(0, Vector3.Dot(normal, sun)) * baked.X)
                + lamp * (baked.Y * look.Night);
            var place = mesh.Positions[i] - view.Eye;
            corners[i] = new Seen(new Vector3(Vector3.Dot(place, right), Vector3.Dot(place, up), Vector3.Dot(place, ahead)),
                light * own * Linear(mesh.Colors[i]), mesh.Uv[i]);
        }
        // Signs shine in the colours of their own picture.
        if (material.Shader == "Neon")
            for (var i = 0; i < corners.Length; i++) corners[i] = corners[i] with { Light = Linear(mesh.Colors[i]) * SignGlow };
        var coat = new Coat(material.GetTexture("_MainTex"), look.Night > 0 ? material.GetTexture("_EmissionMap") : null,
            Linear(material.GetColor("_EmissionColor")) * look.Night, false);
        Add(corners, mesh.Triangles[0], coat);
    }

    /// <summary>What wet ground shows, drawn onto the ground as the shader does it.</summary>
    private void AddImage(MapPiece piece)
    {
        var material = MapMaterials.Find(piece.Material);
        var (mesh, corners) = (piece.Mesh, new Seen[piece.Mesh.Positions.Length]);
        if (Vector3.Distance(mesh.Bounds.Center, view.Eye) > FarthestImage) return;
        for (var i = 0; i < corners.Length; i++)
        {
            var (image, level) = (mesh.Positions[i], Reflections.LevelOf(mesh.Colors[i]));
            // An eye at or below the ground sees no reflection; one such corner drops the whole
            // piece.
            if (view.Eye.Y <= level) return;
            // Slides the corner along its line of sight onto the ground. Its place in the picture
            // stays, but it takes the depth of the ground, so things before that spot hide it.
            // With the eye at 10, the level at 0 and the image at -5, it goes 10/15 of the way.
            var way = (image - view.Eye) * ((view.Eye.Y - level) / (view.Eye.Y - image.Y));
            var before = Vector3.Dot(way + view.Eye - image, mesh.Normals[i] with { Y = 0 });
            // Near 0 when looking steeply down and near 1 at a flat glance, which raises the
            // factor below from 0.12 towards 1.
            var low = 1 + Math.Max(-1, way.Y / way.Length());
            var strength = SignGlow * 0.6f * look.Night * (0.12f + 0.88f * low * low * low) * Maths.Smooth(before + 1) * Maths.Smooth((30 - before) / 5);
            corners[i] = new Seen(new Vector3(Vector3.Dot(way, right), Vector3.Dot(way, up), Vector3.Dot(way, ahead)), Linear(mesh.Colors[i]) * strength,
                mesh.Uv[i]);
        }
        Add(corners, mesh.Triangles[0], new Coat(material.GetTexture("_MainTex"), null, Vector3.Zero, true));
    }

    private void Add(Seen[] corners, int[] list, Coat coat)
    {
        for (var i = 0; i < list.Length; i += 3) Add(corners[list[i]], corners[list[i + 1]], corners[list[i + 2]], coat);
    }

    private void Add(Seen a, Seen b, Seen c, Coat coat)
    {
        if (view.Reach <= 0)
        {
            // The division in See would throw corners behind the eye to the wrong side, so Cut
            // trims such triangles and sends the rest back here.
            var behind = (a.Place.Z < Near ? 1 : 0) + (b.Place.Z < Near ? 1 : 0) + (c.Place.Z < Near ? 1 : 0);
            if (behind == 3) return;
            if (behind > 0)
            {
                Cut([a, b, c], coat);
                return;
            }
        }
        var (p, q, r) = (See(a), See(b), See(c));
        // Only fronts, which run clockwise; y counts downwards here.
        if ((q.X - p.X) * (r.Y - p.Y) - (q.Y - p.Y) * (r.X - p.X) <= 0) return;
        if (Math.Max(p.X, Math.Max(q.X, r.X)) < 0 || Math.Min(p.X, Math.Min(q.X, r.X)) > width || Math.Max(p.Y, Math.Max(q.Y, r.Y)) < 0
            || Math.Min(p.Y, Math.Min(q.Y, r.Y)) > height) return;
        faces.Add(new Face(p, q, r, coat));
    }

    /// <summary>Keeps the part of a triangle that lies before the eye.</summary>
    private void Cut(Seen[] corners, Coat coat)
    {
        // One corner behind leaves four, which make two triangles; two behind leave three. Going
        // around in order keeps the result clockwise.
        var kept = new List<Seen>();
        for (var i = 0; i < 3; i++)
        {
            var (a, b) = (corners[i], corners[(i + 1) % 3]);
            if (a.Place.Z >= Near) kept.Add(a);
            if (a.Place.Z >= Near == b.Place.Z >= Near) continue;
            // Aims a little beyond Near, so that rounding does not leave the new corner behind it
            // and send the triangle into Cut again.
            var t = (Near * 1.001f - a.Place.Z) / (b.Place.Z - a.Place.Z);
            kept.Add(new Seen(Vector3.Lerp(a.Place, b.Place, t), Vector3.Lerp(a.Light, b.Light, t), Vector2.Lerp(a.Uv, b.Uv, t)));
        }
        for (var i = 2; i < kept.Count; i++) Add(kept[0], kept[i - 1], kept[i], coat);
    }

    private Dot See(Seen corner)
    {
        var inverse = view.Reach > 0 ? 1 : 1 / corner.Place.Z;
        // A plan does not shrink things with distance, yet needs a value that grows towards the
        // eye. The floor of 1 keeps out zero and negative depths.
        var depth = view.Reach > 0 ? 1 / Math.Max(1, corner.Place.Z) : inverse;
        // Values divided by depth run evenly across the picture; Fill divides by the blended
        // inverse to get the true ones back.
        return new Dot(width / 2f + corner.Place.X * scale * inverse, height / 2f - corner.Place.Y * scale * inverse, depth, corner.Light * depth,
            corner.Uv * depth);
    }

    private Texture Finish()
    {
        const int Bands = 24;
        var light = new Vector3[width * height];
        // Holds one over the depth, so the zeros at the start mean infinitely far.
        var depths = new float[light.Length];
        Parallel.For(0, Bands, band =>
        {
            // Each band goes through all faces in order but writes only its own rows, so no locks
            // are needed. With 1000 rows the first bands are 0 to 41 and 41 to 83, without a gap.
            var (from, to) = (band * height / Bands, (band + 1) * height / Bands);
            for (var y = from; y < to; y++) Background(light.AsSpan(y * width, width), y);
            foreach (var face in faces) Fill(face, from, to, light, depths);
        });
        var (columns, rows) = (width / Fineness, height / Fineness);
        var pixels = new byte[columns * rows * 4];
        for (var i = 0; i < columns * rows; i++)
        {
            var sum = Vector3.Zero;
            // Samples become display values before the mean is taken, so a very bright one cannot
            // drown its neighbours at an edge. With 400 columns, pixel 401 covers samples 2 and 3
            // of rows 2 and 3.
            for (var j = 0; j < Fineness * Fineness; j++)
                sum += Display(light[(i / columns * Fineness + j / Fineness) * width + i % columns * Fineness + j % Fineness]);
            sum *= 255f / (Fineness * Fineness);
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) = ((byte)sum.X, (byte)sum.Y, (byte)sum.Z, 255);
        }
        return new Texture(columns, rows, pixels) { Repeats = false };

        static Vector3 Display(Vector3 light) => Vector3.Clamp(1.019f * light / (light + new Vector3(0.155f)), Vector3.Zero, Vector3.One);
    }

    private void Background(Span<Vector3> row, int y)
    {
        for (var x = 0; x < row.Length; x++)
        {
            if (view.Reach > 0)
            {
                row[x] = haze;
                continue;
            }
            var way = Vector3.Normalize(ahead * scale + right * (x - width / 2f) + up * (height / 2f - y));
            var glow = MathF.Pow(Math.Max(0, Vector3.Dot(way, sun)), 6);
            // The sky is haze up to the horizon and reaches its top colour where way.Y is 0.625,
            // about 39 degrees up.
            row[x] = Vector3.Lerp(Vector3.Lerp(haze, Light(look.Top), MathF.Sqrt(Math.Clamp(way.Y * 1.6f, 0, 1))), Light(look.Glow), glow * 0.7f);
        }
    }

    private void Fill(in Face face, int from, int to, Vector3[] light, float[] depths)
    {
        var (a, b, c) = (face.A, face.B, face.C);
        // What counts is the centre of a sample: a triangle whose top is at 10.2 starts in row 10,
        // with its centre at 10.5.
        var top = Math.Max(from, (int)MathF.Ceiling(Math.Min(a.Y, Math.Min(b.Y, c.Y)) - 0.5f));
        var bottom = Math.Min(to - 1, (int)MathF.Floor(Math.Max(a.Y, Math.Max(b.Y, c.Y)) - 0.5f));
        if (top > bottom) return;
        var left = Math.Max(0, (int)MathF.Ceiling(Math.Min(a.X, Math.Min(b.X, c.X)) - 0.5f));
        var end = Math.Min(width - 1, (int)MathF.Floor(Math.Max(a.X, Math.Max(b.X, c.X)) - 0.5f));
        var area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        for (var y = top; y <= bottom; y++)
            for (var x = left; x <= end; x++)
            {
                var (px, py) = (x + 0.5f, y + 0.5f);
                // The shares of the three corners add up to 1, and outside the triangle at least
                // one is negative. Zero counts as inside, so neighbours leave no gap.
                var u = ((b.X - px) * (c.Y - py) - (b.Y - py) * (c.X - px)) / area;
                var v = ((c.X - px) * (a.Y - py) - (c.Y - py) * (a.X - px)) / area;
                var w = 1 - u - v;
                if (u < 0 || v < 0 || w < 0) continue;
                var inverse = a.Inverse * u + b.Inverse * v + c.Inverse * w;
                var at = y * width + x;
                // Larger means nearer. An image lies at the depth of the ground itself, so it gets
                // a lead of 0.2 percent against rounding.
                if (inverse * (face.Coat.IsImage ? 1.002f : 1) <= depths[at]) continue;
                var color = (a.Light * u + b.Light * v + c.Light * w) / inverse;
                var uv = (a.Uv * u + b.Uv * v + c.Uv * w) / inverse;
                if (face.Coat.Grain is { Pixels: { } pixels } grain) color *= Grain(grain, pixels, uv);
                if (face.Coat.IsImage)
                {
                    light[at] += color;
                    continue;
                }
                depths[at] = inverse;
                if (face.Coat.Glow is { Pixels: { } lit } glow) color += Grain(glow, lit, uv) * face.Coat.GlowColor;
                if (view.Reach <= 0 && look.HazeDistance > 0)
                {
                    // At HazeDistance half of the colour is left, at twice that a sixteenth.
                    var far = 1 / inverse / look.HazeDistance;
                    color = Vector3.Lerp(haze, color, MathF.Pow(2, -far * far));
                }
                light[at] = color;
            }
    }

    private static Vector3 Grain(Texture grain, byte[] pixels, Vector2 uv)
    {
        var (x, y) = ((int)((uv.X - MathF.Floor(uv.X)) * grain.Width), (int)((uv.Y - MathF.Floor(uv.Y)) * grain.Height));
        // Rounding can lift the fraction to a full 1, which would land one past the last column or
        // row without Math.Min.
        var at = (Math.Min(y, grain.Height - 1) * grain.Width + Math.Min(x, grain.Width - 1)) * 4;
        return new Vector3(Part(pixels[at]), Part(pixels[at + 1]), Part(pixels[at + 2]));

        static float Part(byte value)
        {
            var c = value / 255f;
            // Comes close to the sRGB curve without a power; 0 stays 0 and 1 stays 1.
            return c * (c * (c * 0.305306f + 0.682171f) + 0.012523f);
        }
    }
}
