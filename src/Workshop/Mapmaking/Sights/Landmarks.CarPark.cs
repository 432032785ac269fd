using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

internal sealed partial class Landmarks
{
    private void CarPark(LandmarkDesign landmark, Vector2 place)
    {
        if (!floor.At(place, out var ground, out _)) throw new InvalidDataException($"The car park at {place} stands on a road.");
        new Decks(this, book, dresser, landmark, new Vector3(place.X, ground, place.Y)).Build(new Random(design.Seed));
    }

    /// <summary>
    /// A car park: decks over an open ground floor, with ramps along both sides, and on the roof a kicker from which cars jump off. The landmark's length is
    /// the number of decks, 2 if it has none. With the text "drift" the decks are empty, for drifting, and closed all around, without a kicker. With the
    /// text "lift" the roof is open on its left side, too, and the ground below that side is kept free for a lift.
    /// </summary>
    private sealed class Decks(Landmarks owner, MeshBook book, Dresser dresser, LandmarkDesign landmark, Vector3 place)
    {
        /// <summary>Metres: half its length and depth, the height of a storey, a ramp's width, the height that a car needs under it, and a bay's width.</summary>
        private const float Half = 32, Deep = 20, Storey = 4.3f, Ramp = 7.5f, Headroom = 2.7f, Bay = 2.9f;

        private static readonly Color Asphalt = Color.Hex("#615E5B"), Concrete = Color.Hex("#B5AFA3"), Soffit = Color.Hex("#8E8A82"), Paint = Color.Hex("#E9E4D6");

        private readonly int levels = landmark.Length > 0 ? (int)landmark.Length : 2;
        private readonly bool isForDrifting = landmark.Text == "drift", hasLift = landmark.Text == "lift";
        private readonly Matrix4x4 pose = Maths.Pose(place, Maths.FromAngles(0, landmark.Turn, 0), Vector3.One);
        private readonly (MeshPage Near, MeshPage Far) pages = book.At(Sight.Building, "Road", place);

        private float Roof => levels * Storey;

        public void Build(Random random)
        {
            for (var level = 1; level <= levels; level++)
            {
                Deck(level);
                Posts(level);
                Tubes(level);
            }
            if (!isForDrifting) Park(random);
            Climb(-1, 0, -Half + 2, 8);
            for (var level = 1; level < levels; level++)
                if (level % 2 == 1) Climb(1, level * Storey, Half - 12, -Half + 14);
                else Climb(-1, level * Storey, -Half + 12, Half - 14);
            if (!isForDrifting)
            {
                owner.Kicker(Vector3.Transform(new Vector3(Half - 4.6f, Roof, 0), pose), landmark.Turn + 90, 0.7f);
                Runway(Roof);
                Masts(Roof);
            }
            Sign();
            if (isForDrifting) Rings();
            book.Shades.Add(new MapBox(Surface: "", place + Vector3.UnitY * (Roof / 2), new Vector3(Half * 2, Roof, Deep * 2), landmark.Turn));
            Clear(-Half - 4, Half + 4, Deep + Ramp, step: 1.4f, radius: 0.4f);
            if (hasLift) Clear(-Half - 14, -Half, 6, step: 0.8f, radius: 0.4f);
            // Keeps the ground free where cars land after a jump off the roof.
            if (!isForDrifting) Clear(Half, Half + 110, 5, step: 0.8f, radius: 0.3f);
        }

        private void Deck(int level)
        {
            var up = level * Storey;
            for (var x = -Half; x < Half; x += 8)
                for (var z = -Deep; z < Deep; z += 8) Slab(x, z, x + 8, z + 8, up, up, up, up);
            // Bays along both long sides, with a lane between them.
            for (var x = -Half + 3; x <= Half - 3; x += Bay)
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                    if (!IsOpen(level, side, x)) Line(x - 0.06f, side * (Deep - 5.2f), x + 0.06f, side * (Deep - 0.4f), up);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                for (var x = -Half; x < Half; x += 4)
                    if (!IsOpen(level, side, x + 2)) Parapet(new Vector2(x, side * Deep), new Vector2(x + 4, side * Deep), up);
                // The roof has a gap on the right, where cars jump off, and one on the left if there is a lift.
                for (var z = -Deep; z < Deep; z += 4)
                    if (level < levels || isForDrifting || side < 0 && !hasLift || MathF.Abs(z + 2) > 4)
                        Parapet(new Vector2(side * Half, z), new Vector2(side * Half, z + 4), up);
            }
        }

        private void Posts(int level)
        {
            var up = level * Storey;
            var inner = isForDrifting ? Deep - 0.8f : Deep - 6;
            for (var x = -Half + 4; x < Half; x += 14)
                foreach (var z in (ReadOnlySpan<float>)[-inner, inner])
                {
                    var post = Vector3.Transform(new Vector3(x, up - Storey / 2, z), pose);
                    DrawBox(new Vector3(x, up - Storey / 2 - 0.1f, z), new Vector3(0.7f, Storey - 0.2f, 0.7f), Concrete);
                    book.Boxes.Add(new MapBox("Concrete", post, new Vector3(0.7f, Storey, 0.7f), landmark.Turn));
                }
        }

        /// <summary>Light under a deck.</summary>
        private void Tubes(int level)
        {
            var up = level * Storey;
            var tubes = new Clay().Of("Lamps");
            for (var x = -Half + 8; x < Half; x += 12)
            {
                tubes.Box("#F4F1E2", new Vector3(x, up - 0.5f, 0), new Vector3(0.2f, 0.12f, 12));
                book.Lamps.Add(new MapLamp(Vector3.Transform(new Vector3(x, up - 0.7f, 0), pose), 15));
            }
            Put(tubes);
        }

        /// <summary>Puts parked cars into some of the bays.</summary>
        private void Park(Random random)
        {
            for (var level = 0; level <= levels; level++)
                // The last condition keeps cars off the posts, of which there is one every 14 m.
                for (var x = -Half + 4.45f; x < Half - 4; x += Bay)
                    foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                        if (random.Next(5) < 2 && !IsOpen(level, side, x - 2) && !IsOpen(level, side, x + 2)
                            && MathF.Abs(Maths.Repeat(x + Half - 4 + 7, 14) - 7) > 1.6f)
                            book.Stand("parked car", random.Next(5), Vector3.Transform(new Vector3(x, level * Storey + 0.01f, side * (Deep - 2.9f)), pose),
                                landmark.Turn + 90 * side);
        }

        private void Sign()
        {
            var sign = new Clay().Box(Dark, new Vector3(0, Roof + 3, -Deep - 0.1f), new Vector3(15, isForDrifting ? 7.3f : 3.8f, 0.4f))
                .Box(Dark, new Vector3(-6, Roof + 0.6f, -Deep - 0.1f), new Vector3(0.3f, 2, 0.3f))
                .Box(Dark, new Vector3(6, Roof + 0.6f, -Deep - 0.1f), new Vector3(0.3f, 2, 0.3f));
            var board = isForDrifting ? NeonSigns.WideBoard(NeonSigns.FindWide("DECK 7"), 14, 7) : Signs.Board("PARKING", 14, 3.5f);
            sign.Of(isForDrifting ? "Neon" : "Signs")
                .Add(board, Matrix4x4.CreateRotationY(MathF.PI) * Matrix4x4.CreateTranslation(0, Roof + 3, -Deep - 0.32f), "#FFFFFF")
                .Add(board, Matrix4x4.CreateTranslation(0, Roof + 3, -Deep + 0.12f), "#FFFFFF");
            if (isForDrifting) Glow(sign);
            Put(sign);
        }

        /// <summary>Keeps the ground from left to right, and as far as "half" to the front and the back, free of plants and things.</summary>
        private void Clear(float left, float right, float half, float step, float radius)
        {
            for (var x = left; x <= right; x += step)
                for (var z = -half; z <= half; z += step)
                {
                    var point = Vector3.Transform(new Vector3(x, 0, z), pose);
                    dresser.Take(new Vector2(point.X, point.Z), radius);
                }
        }

        private void Put(Clay clay) => owner.Put(clay, place, landmark.Turn);

        /// <summary>Whether the parapet has a gap there, because a ramp begins or ends.</summary>
        private bool IsOpen(int level, int side, float x)
        {
            var (isFirst, isLast) = (level == 1, level == levels);
            if (side < 0 && isFirst) return x is > 8 and < 20;
            // Cars leave odd decks at the front and reach them from the back; on even decks it is the other way around.
            if (side > 0) return level % 2 == 1 ? !isLast && x is > Half - 12 and < Half : x is > -Half and < -Half + 12;
            return level % 2 == 1 ? x is > Half - 14 and < Half - 2 : !isLast && level > 0 && x is > -Half and < -Half + 12;
        }

        /// <summary>Paints the roof: a red lane with arrows leads to the kicker, between two more rows of bays.</summary>
        private void Runway(float up)
        {
            const float Lane = 4.4f, Bays = 5.2f, Depth = 4.6f, End = Half - 8;
            var (red, yellow) = (Color.Hex("#7C463C"), Color.Hex("#F2B632"));
            for (var x = -Half + 2; x < End; x += 5.5f)
            {
                var next = Math.Min(x + 5.5f, End);
                for (var z = -Lane; z < Lane; z += Lane) Field(x, z, next, z + Lane, 0.012f, red);
                foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Field(x, side * Lane - 0.09f, next, side * Lane + 0.09f, 0.02f, Paint);
            }
            for (var x = -Half + 7; x < End - 3; x += 9)
                foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Slanted(x, 0.9f, 1.9f, side * 1.9f, 0);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                for (var x = -Half + 8.8f; x <= Half - 11; x += Bay) Line(x - 0.06f, side * Bays, x + 0.06f, side * (Bays + Depth), up);
                for (var x = -Half + 8.8f; x < Half - 14; x += 5.8f) Line(x, side * (Bays + Depth) - 0.06f, x + 5.8f, side * (Bays + Depth) + 0.06f, up);
                // Hatched areas beside the kicker, where nobody may park.
                for (var x = Half - 7.5f; x < Half - 1.5f; x += 1.5f) Slanted(x, 0.5f, 0.8f, side * 5.4f, side * 12);
            }

            // A slanted yellow line across the roof between two depths; aside is how far its end is shifted along the lane.
            void Slanted(float x, float wide, float aside, float from, float to)
            {
                if (from > to) (x, aside, from, to) = (x + aside, -aside, to, from);
                Flat([new(x, up + 0.024f, from), new(x + aside, up + 0.024f, to), new(x + aside + wide, up + 0.024f, to), new(x + wide, up + 0.024f, from)],
                    yellow);
            }

            void Field(float left, float back, float right, float front, float lift, Color color) =>
                Flat([new(left, up + lift, back), new(left, up + lift, front), new(right, up + lift, front), new(right, up + lift, back)], color);
        }

        /// <summary>Lamps on the parapets, out of the cars' way.</summary>
        private void Masts(float up)
        {
            const float Tall = 5;
            var (masts, heads) = (new Clay(), new Clay().Of("Lamps"));
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                foreach (var x in (ReadOnlySpan<float>)[-Half + 14, Half - 18])
                {
                    masts.Box(Dark, new Vector3(x, up + 1 + Tall / 2, side * Deep), new Vector3(0.16f, Tall, 0.16f))
                        .Box(Dark, new Vector3(x, up + 1 + Tall, side * (Deep - 0.9f)), new Vector3(0.12f, 0.12f, 1.9f));
                    heads.Box("#F4F1E2", new Vector3(x, up + 0.9f + Tall, side * (Deep - 1.6f)), new Vector3(0.5f, 0.1f, 1));
                    book.Lamps.Add(new MapLamp(Vector3.Transform(new Vector3(x, up + 0.6f + Tall, side * (Deep - 1.6f)), pose), 16));
                }
            Put(masts);
            Put(heads);
        }

        /// <summary>A line of light around every deck, each in a colour of its own.</summary>
        private void Glow(Clay clay)
        {
            string[] colors = ["#38E0FF", "#B07CFF", "#FF2E93", "#FFB62E"];
            for (var level = 1; level <= levels; level++)
            {
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                    clay.Add(Tube(new Vector3(Half * 2, 0.16f, 0.08f)), Matrix4x4.CreateTranslation(0, level * Storey - 0.3f, side * (Deep + 0.2f)), Color())
                        .Add(Tube(new Vector3(0.08f, 0.16f, Deep * 2)), Matrix4x4.CreateTranslation(side * (Half + 0.2f), level * Storey - 0.3f, 0), Color());

                string Color() => colors[(level - 1) % colors.Length];
            }

            static Mesh Tube(Vector3 size) => NeonSigns.White(Shapes.Box(size));
        }

        /// <summary>Two circles on every deck, to slide around.</summary>
        private void Rings()
        {
            const int Parts = 28;
            for (var level = 1; level <= levels; level++)
                foreach (var middle in (ReadOnlySpan<float>)[-14, 14])
                    for (var i = 0; i < Parts; i += 2)
                    {
                        var (a, b) = (i * MathF.Tau / Parts, (i + 1) * MathF.Tau / Parts);
                        Flat([On(middle, a, 8), On(middle, b, 8), On(middle, b, 7.6f), On(middle, a, 7.6f)], LotOrange);

                        Vector3 On(float middle, float angle, float away) =>
                            new(middle + MathF.Sin(angle) * away, level * Storey + 0.02f, MathF.Cos(angle) * away);
                    }
        }

        /// <summary>A ramp outside a long side, from one x to another. It has landings of 12 m at its ends, except on the ground.</summary>
        private void Climb(int side, float low, float from, float to)
        {
            const int Pieces = 8;
            var (inner, outer) = (side * Deep, side * (Deep + Ramp));
            var direction = MathF.Sign(to - from);
            for (var i = 0; i < Pieces; i++)
            {
                var (a, b) = (from + (to - from) * i / Pieces, from + (to - from) * (i + 1) / Pieces);
                // Each ramp is rounded at both ends, so that no car scrapes.
                var (startHeight, endHeight) = (low + Storey * Ease(i / (float)Pieces), low + Storey * Ease((i + 1f) / Pieces));
                Piece(a, b, startHeight, endHeight);
                if (low > 0 || startHeight > Headroom) continue;
                // Walls below the low end of the ramp, so that no car gets stuck under it.
                Wall(new Vector2(a, outer), new Vector2(b, outer), startHeight, endHeight, Vector3.UnitZ * side);
                Wall(new Vector2(a, inner), new Vector2(b, inner), startHeight, endHeight, Vector3.UnitZ * -side);
                if (endHeight > Headroom) Wall(new Vector2(b, inner), new Vector2(b, outer), endHeight, endHeight, Vector3.UnitX * direction);
            }
            Piece(to, to + direction * 12, low + Storey, low + Storey);
            Parapet(new Vector2(to + direction * 12, inner), new Vector2(to + direction * 12, outer), low + Storey);
            if (low <= 0) return;
            Piece(from - direction * 12, from, low, low);
            Parapet(new Vector2(from - direction * 12, inner), new Vector2(from - direction * 12, outer), low);

            void Piece(float a, float b, float startHeight, float endHeight)
            {
                var (left, right, leftHeight, rightHeight) = a < b ? (a, b, startHeight, endHeight) : (b, a, endHeight, startHeight);
                Slab(left, Math.Min(inner, outer), right, Math.Max(inner, outer), leftHeight, rightHeight, rightHeight, leftHeight);
                Parapet(new Vector2(left, outer), new Vector2(right, outer), leftHeight, rightHeight);
                if (startHeight != endHeight && Math.Max(startHeight, endHeight) > low + 0.7f)
                    Parapet(new Vector2(left, inner), new Vector2(right, inner), leftHeight, rightHeight);
            }

            static float Ease(float t) => t - 0.06f * MathF.Sin(t * MathF.Tau);
        }

        /// <summary>A wall from the ground up, with a height for each end.</summary>
        private void Wall(Vector2 a, Vector2 b, float up, float next, Vector3 outwards) =>
            Quad(new(a.X, -0.3f, a.Y), new(a.X, up, a.Y), new(b.X, next, b.Y), new(b.X, -0.3f, b.Y), Concrete, "Concrete", outwards);

        private void Parapet(Vector2 a, Vector2 b, float up) => Parapet(a, b, up, up);

        /// <summary>A wall 1 m high, with the height of the deck or the ramp at each end.</summary>
        private void Parapet(Vector2 a, Vector2 b, float up, float next)
        {
            var across = Vector2.Normalize(new Vector2(b.Y - a.Y, a.X - b.X)) * 0.14f;
            var (p, q) = (new Vector3(a.X, up - 0.5f, a.Y), new Vector3(b.X, next - 0.5f, b.Y));
            var (thick, tall) = (new Vector3(across.X, 0, across.Y), Vector3.UnitY * 1.5f);
            Quad(p + thick, p + thick + tall, q + thick + tall, q + thick, Concrete, "Barrier", thick);
            Quad(q - thick, q - thick + tall, p - thick + tall, p - thick, Concrete, "Barrier", -thick);
            Quad(p + thick + tall, p - thick + tall, q - thick + tall, q + thick + tall, Concrete, "Barrier", Vector3.UnitY);
        }

        /// <summary>A piece of deck with a height for each corner: left back, right back, right front, left front.</summary>
        private void Slab(float left, float back, float right, float front, float a, float b, float c, float d)
        {
            var (p, q, r, s) = (new Vector3(left, a, back), new Vector3(right, b, back), new Vector3(right, c, front), new Vector3(left, d, front));
            Quad(p, s, r, q, Asphalt, "Asphalt", Vector3.UnitY);
            var thick = Vector3.UnitY * 0.45f;
            if (Math.Max(a, b) > 0.6f) Quad(p - thick, q - thick, r - thick, s - thick, Soffit, "Concrete", -Vector3.UnitY);
        }

        private void Line(float left, float back, float right, float front, float up)
        {
            var lift = up + 0.015f;
            Flat([new(left, lift, Math.Min(back, front)), new(left, lift, Math.Max(back, front)), new(right, lift, Math.Max(back, front)),
                new(right, lift, Math.Min(back, front))], Paint);
        }

        private void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color color, string surface, Vector3 outwards)
        {
            // The corners may come in either order; the face is turned to look outwards.
            Vector3[] corners = Vector3.Dot(Vector3.Cross(b - a, c - a), outwards) < 0 ? [d, c, b, a] : [a, b, c, d];
            Flat(corners, color);
            book.SolidQuad(surface, In(corners[0]), In(corners[1]), In(corners[2]), In(corners[3]));
        }

        private void Flat(Vector3[] corners, Color color)
        {
            var normal = Vector3.Normalize(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]));
            normal = Vector3.TransformNormal(normal, pose);
            foreach (var page in new[] { pages.Near, pages.Far })
            {
                var indices = corners.Select(corner => page.Corner(In(corner), normal, new Vector2(corner.X + corner.Y, corner.Z + corner.Y) / 4.5f, color))
                    .ToArray();
                page.Quad(indices[0], indices[1], indices[2], indices[3]);
            }
        }

        private void DrawBox(Vector3 center, Vector3 size, Color color)
        {
            foreach (var page in new[] { pages.Near, pages.Far }) page.Add(Shapes.Box(size), Matrix4x4.CreateTranslation(center) * pose, color);
        }

        private Vector3 In(Vector3 corner) => Vector3.Transform(corner, pose);
    }
}
