/*
 * Draws meshes in one plain pass with a single built-in program: one colour for each part, lit by
 * a fixed light. DrawCameras links the program on its first run, then goes through the cameras by
 * order and, for each, through the running renderers on layers that the camera sees. Upload gives
 * it a vertex array for each mesh, made on first use and kept in a static table between frames.
 * Everything here calls the graphics card, so a current OpenGL context must exist first.
 */
using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

public static partial class Renderer
{
    private const string Vertex = """
        #version 330 core
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec3 normal;
        uniform mat4 world;
        uniform mat4 view;
        out vec3 n;
        void main() { n = mat3(world) * normal; gl_Position = view * (world * vec4(position, 1)); }
        """;

    /// <summary>
    /// Light runs from the normal alone: straight up gives 0.35 + 0.2 + 0.6 * 0.74, about 0.99,
    /// while straight down gives 0.35 - 0.2 = 0.15. Opacity passes through unlit.
    /// </summary>
    private const string Fragment = """
        #version 330 core
        in vec3 n;
        uniform vec4 color;
        out vec4 result;
        void main()
        {
            vec3 m = normalize(n);
            float light = 0.35 + 0.2 * m.y + 0.6 * max(0.0, dot(m, normalize(vec3(0.5, 0.7, -0.4))));
            result = vec4(color.rgb * light, color.a);
        }
        """;

    /// <summary>
    /// An entry holds only as long as its version equals the mesh's; a changed mesh gets a new
    /// array in its place.
    /// </summary>
    private static readonly Dictionary<Mesh, (uint Array, int Version)> Uploaded = [];
    private static uint program;

    private static unsafe void DrawCameras()
    {
        if (program == 0) program = Link();
        Gl.UseProgram(program);
        Gl.Enable(EnableCap.DepthTest);
        // The sort is stable, so cameras of equal order keep the order in which the scenes list
        // them.
        foreach (var camera in Scenes.All<Camera>().OrderBy(camera => camera.Order))
        {
            var view = camera.ViewProjection;
            Gl.UniformMatrix4(Gl.GetUniformLocation(program, "view"), 1, false, (float*)&view);
            foreach (var renderer in Scenes.All<MeshRenderer>())
            {
                if (renderer.Mesh is not { Positions.Length: > 0 } mesh || !renderer.Running || !Layers.Has(camera.Mask, renderer.Object.Layer)) continue;
                var world = renderer.Transform.World;
                Gl.UniformMatrix4(Gl.GetUniformLocation(program, "world"), 1, false, (float*)&world);
                Gl.BindVertexArray(Upload(mesh));
                var start = 0;
                for (var i = 0; i < mesh.Triangles.Length; i++)
                {
                    // With fewer materials than parts the last one serves the rest: of four parts
                    // with two materials, parts 1 to 3 take material 1. Without any, the part is
                    // white.
                    var material = renderer.Materials.Length == 0 ? null : renderer.Materials[Math.Min(i, renderer.Materials.Length - 1)];
                    var color = material?.GetColor("_Color") ?? Color.White;
                    Gl.Uniform4(Gl.GetUniformLocation(program, "color"), color.R, color.G, color.B, color.A);
                    // The offset is in bytes and an index takes four: after a first part of 300
                    // indices, the second starts at byte 1200.
                    Gl.DrawElements(PrimitiveType.Triangles, (uint)mesh.Triangles[i].Length, DrawElementsType.UnsignedInt, (void*)(start * 4));
                    start += mesh.Triangles[i].Length;
                }
            }
        }
        Gl.BindVertexArray(0);
        Gl.Disable(EnableCap.DepthTest);
    }

    private static unsafe uint Upload(Mesh mesh)
    {
        if (Uploaded.TryGetValue(mesh, out var known) && known.Version == mesh.Version) return known.Array;
        var array = Gl.GenVertexArray();
        Gl.BindVertexArray(array);
        Buffer<Vector3>(0, 3, mesh.Positions);
        if (mesh.Normals.Length > 0) Buffer<Vector3>(1, 3, mesh.Normals);
        Gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, Gl.GenBuffer());
        // Joins the parts in the same order in which DrawCameras counts its start. The vertex
        // array remembers this index buffer, so it must be bound by now.
        Gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, mesh.Triangles.SelectMany(list => list).ToArray(), BufferUsageARB.StaticDraw);
        Uploaded[mesh] = (array, mesh.Version);
        return array;

        static void Buffer<T>(uint place, int parts, T[] data) where T : unmanaged
        {
            Gl.BindBuffer(BufferTargetARB.ArrayBuffer, Gl.GenBuffer());
            Gl.BufferData<T>(BufferTargetARB.ArrayBuffer, data, BufferUsageARB.StaticDraw);
            Gl.EnableVertexAttribArray(place);
            // Ties the place to the buffer bound just above, so the bind must come first; stride 0
            // means tightly packed.
            Gl.VertexAttribPointer(place, parts, VertexAttribPointerType.Float, false, 0, null);
        }
    }

    private static uint Link()
    {
        var made = Gl.CreateProgram();
        foreach (var (kind, source) in new[] { (ShaderType.VertexShader, Vertex), (ShaderType.FragmentShader, Fragment) })
        {
            var shader = Gl.CreateShader(kind);
            Gl.ShaderSource(shader, source);
            Gl.CompileShader(shader);
            // Throwing here leaves the program field at 0, so the next draw tries to link again.
            if (Gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0) throw new InvalidOperationException(Gl.GetShaderInfoLog(shader));
            Gl.AttachShader(made, shader);
        }
        Gl.LinkProgram(made);
        return made;
    }
}
