using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>Something that draws itself among the see-through things of a camera, sorted by distance: a canvas in the world.</summary>
public interface IWorldPanel
{
    int Layer { get; }

    /// <summary>The point whose distance decides what lies in front.</summary>
    Vector3 Center { get; }

    /// <summary>
    /// Draws with <see cref="Renderer.Gl"/>. The depth test is on, depth is not written and colours blend by alpha.
    /// Give the program "inScene" from the pass, so that colours look as they were picked.
    /// </summary>
    void Draw(in WorldPass pass);
}

/// <summary>What a world panel needs to know of the camera that draws it.</summary>
public readonly record struct WorldPass(Camera Camera, Matrix4x4 ViewProjection, float InScene);

/// <summary>Things to draw, sorted so that equal ones go to the graphics card together.</summary>
internal sealed class DrawList
{
    /// <summary>Keys below this one belong to pieces that fill much of the picture.</summary>
    public const ulong FirstSmall = 1ul << 60;

    private const int RowsPerInstance = 4;
    /// <summary>Things that are drawn together share one list of lamps, so fewer go together where there are any.</summary>
    private const int LongestRunWithLamps = 12;
    /// <summary>Without a graphics card, the processors begin to paint whenever so many triangles are waiting.</summary>
    private const int TrianglesPerStart = 30_000;
    private static int waitingTriangles;
    private Item[] items = new Item[256];
    private ulong[] keys = new ulong[256];
    private int[] order = new int[256];
    private Vector4[] rows = new Vector4[1024];
    private readonly GpuName instances = new(GpuKind.Buffer);
    private readonly SeenPatches seen = new();
    private int count;

    public struct Item
    {
        public MeshRenderer? Renderer;
        public IWorldPanel? Panel;
        public Mesh? Mesh;
        /// <summary>The list of triangles; -1 for all of them.</summary>
        public int Part;
        public Material? Material;
        /// <summary>Where its pose begins among all moved bones; -1 when no bone has moved.</summary>
        public int FirstBone;
        /// <summary>Whether shadows can fall on it.</summary>
        public bool Receives;
        /// <summary>Whether a part of it lies in a <see cref="Gap"/> of the camera, and fades there.</summary>
        public bool HasGap;

        public readonly bool IsWhole => !HasGap && Renderer!.Presence >= 1;
    }

    public int Count => count;

    public void Clear()
    {
        // Forget what was drawn, or things that are gone would be kept alive.
        Array.Clear(items, 0, count);
        count = 0;
    }

    public void Add(in Item item, ulong key)
    {
        if (count == items.Length)
        {
            Array.Resize(ref items, count * 2);
            Array.Resize(ref keys, count * 2);
            Array.Resize(ref order, count * 2);
        }
        items[count] = item;
        keys[count] = key;
        order[count] = count;
        count++;
    }

    /// <summary>Sorts the list and uploads where each thing stands, and its tint.</summary>
    public void Settle()
    {
        if (count == 0) return;
        Array.Sort(keys, order, 0, count);
        if (rows.Length < count * RowsPerInstance) rows = new Vector4[items.Length * RowsPerInstance];
        for (var i = 0; i < count; i++)
        {
            if (items[order[i]].Renderer is not { } renderer) continue;
            var m = renderer.Matrix;
            var at = i * RowsPerInstance;
            rows[at] = new Vector4(m.M11, m.M21, m.M31, m.M41);
            rows[at + 1] = new Vector4(m.M12, m.M22, m.M32, m.M42);
            rows[at + 2] = new Vector4(m.M13, m.M23, m.M33, m.M43);
            var tint = renderer.Tint;
            rows[at + 3] = new Vector4(tint.R, tint.G, tint.B, tint.A);
        }
        Renderer.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, instances.Id);
        GpuData.Fill<Vector4>(BufferTargetARB.ArrayBuffer, rows.AsSpan(0, count * RowsPerInstance));
    }

    /// <param name="detail">As <see cref="Quality.Detail"/>.</param>
    /// <param name="within">From the world into the box outside which nothing has to be drawn; the camera's view unless it is given.</param>
    public void Draw(in View view, Features features, int detail, Lamps? lamps, Matrix4x4? within = null)
    {
        var gl = Renderer.Gl;
        SurfaceProgram? program = null;
        Material? material = null;
        Mesh? mesh = null;
        Shader? shader = null;
        var depthOnly = features.HasFlag(Features.Depth);
        Span<int> lampList = stackalloc int[Lamps.MostPerThing];
        var setsTextures = false;

        for (var i = 0; i < count;)
        {
            ref readonly var item = ref items[order[i]];
            if (item.Panel is { } panel)
            {
                panel.Draw(new WorldPass(view.Camera, view.ViewProjection, view.IsHdr ? 1 : 0));
                Renderer.Restore(view);
                // A panel has few triangles, so one stands for all of them here.
                waitingTriangles++;
                (program, material, mesh, shader) = (null, null, null, null);
                i++;
                continue;
            }

            var end = i + 1;
            var longest = lamps is { Count: > 0 } ? LongestRunWithLamps : int.MaxValue;
            if (item.FirstBone < 0)
                while (end < count && end - i < longest && CanGoTogether(item, items[order[end]])) end++;

            if (item.Material != material || program is null)
            {
                material = item.Material!;
                shader = material.Prepare();
                if (!depthOnly) Renderer.SetBlend(shader);
                material.Bind();
                setsTextures |= material.ShowsDrawings;
            }
            var wanted = features;
            if (item.FirstBone >= 0) wanted |= Features.Skinned;
            if (!depthOnly)
            {
                if (material!.IsGlossy || detail > 1) wanted |= Features.Glossy;
                if (!item.Receives) wanted &= ~Features.Shadows;
                if (!item.IsWhole) wanted |= Features.Scattered;
            }
            var lampCount = 0;
            if (!shader!.TakesLight) wanted &= ~Features.Light;
            else if (lamps is { Count: > 0 })
            {
                lampCount = lamps.Find(items, order, i, end, shader.IsBaked, lampList);
                if (lampCount > 0) wanted |= Features.Lamps;
                // Baked lamps, as along a street, shine so evenly that lighting the corners of moving things is enough. Others, as in a hall, show as
                // spots on lacquer.
                if (lampCount > 0 && detail == 0 && shader is { Blend: Blend.None, TwoSided: false } && lamps.AreBaked(lampList[..lampCount]))
                    wanted |= Features.CornerLamps;
            }
            var bits = view.IsDay ? material!.TextureBits & ~material.NightBits : material!.TextureBits;
            var next = shader.Program(bits, wanted, depthOnly ? 0 : detail);
            if (next != program)
            {
                program = next;
                setsTextures = true;
                program.Program.Use();
            }
            if (lampCount > 0)
            {
                gl.Uniform1(program.LampCount, lampCount);
                gl.Uniform1(program.LampList, lampList);
            }
            if (item.FirstBone >= 0) gl.Uniform1(program.FirstBone, item.FirstBone);
            if (wanted.HasFlag(Features.Scattered)) Scatter(program, item, view.Camera.Gaps);
            if (item.Mesh != mesh)
            {
                mesh = item.Mesh!;
                mesh.Bind();
                gl.BindBuffer(BufferTargetARB.ArrayBuffer, instances.Id);
            }
            // Reading a texture that was drawn before makes the driver end the pass that is under way. That pass's signal has to be kept first.
            if (setsTextures && waitingTriangles > 0 && !SoftwareCard.SharesMemory) SoftwareCard.KeepSignal();
            setsTextures = false;
            StartInstancesAt(i);
            if (Warmup.IsWatched) Warmup.See(shader, bits, wanted, depthOnly ? 0 : detail, mesh!, material!);
            // A thing that is drawn alone, and whose corners stay near their places, is drawn without the patches that are out of sight.
            var patches = end - i > 1 || item.FirstBone >= 0 || float.IsInfinity(shader!.Leeway) ? [] : mesh!.PatchesOf(item.Part);
            if (patches.Length == 0) Submit(mesh!, item.Part, end - i);
            else Submit(item, patches, view, within ?? view.ViewProjection, depthOnly);
            // Without a card, this core prepares triangles and the others fill them. A flush lets them start before all are prepared; each one waits
            // for the slowest core, so there are few.
            if (Renderer.IsSoftware && (waitingTriangles > TrianglesPerStart || end < count && keys[i] < FirstSmall && keys[end] >= FirstSmall))
            {
                SoftwareCard.KeepSignal();
                gl.Flush();
                waitingTriangles = 0;
            }
            i = end;
        }
        if (count > 0 && waitingTriangles > 0) SoftwareCard.KeepSignal();
    }

    private static bool CanGoTogether(in Item a, in Item b) =>
        a.Mesh == b.Mesh && a.Material == b.Material && a.Part == b.Part && b.FirstBone < 0 && b.Panel is null && a.Receives == b.Receives
        && a.HasGap == b.HasGap && a.Renderer!.Presence == b.Renderer!.Presence;

    private static unsafe void Scatter(SurfaceProgram program, in Item item, List<Gap> gaps)
    {
        var count = item.HasGap ? Math.Min(gaps.Count, Gap.Most) : 0;
        Renderer.Gl.Uniform1(program.Presence, item.Renderer!.Presence);
        Renderer.Gl.Uniform1(program.GapCount, count);
        if (count == 0) return;
        var places = stackalloc Matrix4x4[count];
        for (var i = 0; i < count; i++) places[i] = gaps[i].ToShader();
        Renderer.Gl.UniformMatrix4(program.Gaps, (uint)count, false, (float*)places);
    }

    private static unsafe void StartInstancesAt(int first)
    {
        // Mesh.glsl reads where an instance stands, and its tint, from the attributes 8 to 11.
        for (uint row = 0; row < RowsPerInstance; row++)
            Renderer.Gl.VertexAttribPointer(8 + row, 4, VertexAttribPointerType.Float, false, RowsPerInstance * 16,
                (void*)((first * RowsPerInstance + row) * 16));
    }

    private static unsafe void Submit(Mesh mesh, int part, int number)
    {
        var (start, length) = mesh.Range(part);
        if (length == 0) return;
        Renderer.Gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)length, DrawElementsType.UnsignedInt, (void*)(start * 4), (uint)number);
        Tally(length / 3 * number);
    }

    private void Submit(in Item item, Patch[] patches, in View view, in Matrix4x4 sight, bool depthOnly)
    {
        // A shadow map is seen from the sun, so what turns its back to the eye counts there, too.
        var (shader, place) = (item.Material!.Kind, item.Renderer!.Matrix);
        Vector3? eye = depthOnly || shader.TwoSided || shader.ShowsBacks || view.Camera.Orthographic ? null : view.Eye;
        seen.Find(patches, item.Mesh!.Range(item.Part).Start, new Frustum(place * sight), place, eye, depthOnly ? 0 : shader.Leeway,
            item.IsWhole);
        if (seen.Triangles == 0) return;
        seen.Draw();
        Tally(seen.Triangles);
    }

    private static void Tally(int triangles)
    {
        Renderer.DrawCalls++;
        Renderer.Triangles += triangles;
        waitingTriangles += triangles;
    }
}
