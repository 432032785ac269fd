/*
 * Keeps a measured grid on disk as bare arrays, heights, then room, then walls, so that loading it
 * casts no rays.
 */
using System.Runtime.InteropServices;
using Orvo.Engine.Graphics;

namespace Orvo.Engine.Physics;

public sealed partial class NavSurface
{
    /// <summary>Reads what <see cref="Save"/> wrote; null when there is no file, or one for another number of cells.</summary>
    public static NavSurface? Open(string file, Bounds area, float cell = 2, float step = 0.8f)
    {
        if (!File.Exists(file)) return null;
        var (surface, data) = (new NavSurface(area, cell, step), File.ReadAllBytes(file));
        // A view onto the surface's own floats: copying into it fills them.
        var heights = MemoryMarshal.AsBytes(surface.heights.AsSpan());
        // Six bytes a cell, four of them its height: 100 by 50 cells take 30000.
        if (data.Length != heights.Length + surface.room.Length + surface.walls.Length) return null;
        data.AsSpan(0, heights.Length).CopyTo(heights);
        data.AsSpan(heights.Length, surface.room.Length).CopyTo(surface.room);
        data.AsSpan(heights.Length + surface.room.Length).CopyTo(surface.walls);
        return surface;
    }

    /// <summary>
    /// Area, cell and step are not written, so Open must be given the same ones again.
    /// </summary>
    public void Save(string file) => SharedFile.Write(file, stream =>
    {
        stream.Write(MemoryMarshal.AsBytes(heights.AsSpan()));
        stream.Write(room);
        stream.Write(walls);
    });
}
