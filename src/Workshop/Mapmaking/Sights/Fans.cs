namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>Spectators who stand in full view.</summary>
internal static class Fans
{
    private static readonly string[] Skins = ["#E3B08A", "#C68A62", "#8B5A3C", "#F0C8A6", "#5F3D2A"], Hairs = ["#2A211B", "#4A3222", "#8A6238", "#C9A05A", "#B4552A"],
        Shirts = ["#D8472F", "#F2B01E", "#2F7FB8", "#F3EFE4", "#3E9A6B", "#FF7A1A", "#7A4FB0"], Trousers = ["#2B3A4E", "#3A3F46", "#7A6A52", "#24303A", "#C9BFA6"];

    /// <summary>A spectator who looks to the front, at rest or with his arms up; some wave a flag.</summary>
    /// <param name="team">The colour of the side that he is for: most shirts and all flags have it.</param>
    /// <returns>The colour in which he is seen from afar.</returns>
    public static string Stand(Clay clay, Vector3 foot, Random random, string? team = null)
    {
        var (skin, hair, shirt, trousers) = (Skins[random.Next(Skins.Length)], Hairs[random.Next(Hairs.Length)], Shirts[random.Next(Shirts.Length)], Trousers[random.Next(Trousers.Length)]);
        if (team is not null && random.Next(5) > 0) shirt = team;
        // 0: he is at rest; 1: he has his arms up; 2: the same, perhaps with a flag.
        var (tall, cheers) = (0.94f + random.NextSingle() * 0.12f, random.Next(3));
        clay.At(foot, random.Next(-24, 25));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            clay.Bar(trousers, new Vector3(side * 0.13f, 0, 0), new Vector3(side * 0.09f, 0.86f, 0) * tall, 0.075f, 3, 0.1f);
            var (shoulder, elbow) = (new Vector3(side * 0.2f, 1.36f, 0) * tall, new Vector3(side * 0.34f, cheers > 0 ? 1.52f : 1.08f, 0.06f) * tall);
            clay.Bar(shirt, shoulder, elbow, 0.065f, 3, 0.055f)
                .Bar(skin, elbow, new Vector3(side * (cheers > 0 ? 0.28f : 0.2f), cheers > 0 ? 1.86f : 1.0f, cheers > 0 ? 0.08f : 0.24f) * tall, 0.05f, 3, 0.04f);
        }
        clay.Add(Shapes.Cylinder(0.15f, 0.21f, 0.6f * tall, 5), Maths.Pose(new Vector3(0, 1.12f * tall, 0), Quaternion.Identity, new Vector3(1, 1, 0.7f)), shirt)
            .Ball(skin, new Vector3(0, 1.6f * tall, 0.01f), new Vector3(0.105f, 0.135f, 0.115f), 5)
            .Ball(hair, new Vector3(0, 1.655f * tall, -0.02f), new Vector3(0.12f, 0.1f, 0.125f), 4);
        if (cheers == 2 && random.Next(3) == 0)
        {
            var hand = new Vector3(0.28f, 1.86f, 0.08f) * tall;
            clay.Bar("#EDE8DA", hand - Vector3.UnitY * 0.4f, hand + new Vector3(0.15f, 1.5f, 0), 0.025f, 3)
                .Box(team ?? shirt, hand + new Vector3(0.72f, 1.1f, 0), new Vector3(1.15f, 0.78f, 0.04f), 8, 0, -6)
                .Box("#F6F2E8", hand + new Vector3(0.72f, 1.1f, 0), new Vector3(1.16f, 0.22f, 0.05f), 8, 0, -6);
        }
        clay.At(Vector3.Zero);
        return shirt;
    }
}
