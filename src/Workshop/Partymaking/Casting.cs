using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Partymaking;

/// <summary>A thing put together from coloured pieces of metal, of paint and of light, each in a list of triangles of its own.</summary>
internal sealed class Casting
{
    private readonly List<Vector3> places = [], normals = [];
    private readonly List<Color> colors = [];
    /// <summary>The triangles of metal, of paint and of light, in this order.</summary>
    private readonly List<int>[] parts = [[], [], []];

    public Casting Metal(string color, params ReadOnlySpan<Patch> pieces) => Add(0, color, pieces);
    public Casting Paint(string color, params ReadOnlySpan<Patch> pieces) => Add(1, color, pieces);
    public Casting Light(string color, params ReadOnlySpan<Patch> pieces) => Add(2, color, pieces);

    /// <summary>Moves all pieces that were added so far.</summary>
    public Casting Moved(Vector3 by)
    {
        for (var i = 0; i < places.Count; i++) places[i] += by;
        return this;
    }

    public Mesh ToMesh(string name) => new()
    {
        Name = name,
        Positions = [.. places],
        Normals = [.. normals],
        Colors = [.. colors],
        Uv = new Vector2[places.Count],
        Triangles = [.. parts.Select(static corners => corners.ToArray())],
    };

    private Casting Add(int part, string color, ReadOnlySpan<Patch> pieces)
    {
        foreach (var piece in pieces)
        {
            var start = places.Count;
            places.AddRange(piece.Places);
            normals.AddRange(piece.Normals);
            colors.AddRange(Enumerable.Repeat(Color.Hex(color), piece.Places.Count));
            foreach (var (a, b, c) in piece.Triangles) parts[part].AddRange([start + a, start + b, start + c]);
        }
        return this;
    }
}
