/*
 * Lays out one frame's numbers as a single block of memory with no references, matched to the
 * shader by position alone, so a field may be added, moved or resized only together with
 * Shaders/Frame.glsl.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Orvo.Engine.Graphics;

/// <summary>The numbers of Shaders/Frame.glsl, in its order.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct FrameBlock
{
    public const int MostLamps = 32;

    public Matrix4x4 ViewProjection;
    public Vector4 Eye;
    public Vector4 EyeForward;
    public Vector4 SunDirection;
    public Vector4 SunColor;
    public Vector4 SkyFill;
    public Vector4 GroundFill;
    public Vector4 SideFill;
    public Vector4 Haze;
    public Vector4 HazeGlow;
    public Vector4 ShadowReach;
    public Vector4 ShadowMap;
    public Vector4 ShadowLook;
    public Vector4 Night;
    public Vector4 Screen;
    public Matrix4x4 ToSun;
    public CascadeRows Cascades;
    public Matrix4x4 Projector;
    public LampRows Lamps;

    [InlineArray(4)]
    public struct CascadeRows
    {
        private Vector4 first;
    }

    /// <summary>
    /// Three vectors for each lamp, stored inside the struct itself: 32 lamps take 96 vectors, or
    /// 1536 bytes.
    /// </summary>
    [InlineArray(MostLamps * 3)]
    public struct LampRows
    {
        private Vector4 first;
    }
}
