/*
 * Checks that kinds of drawing noted in one run can be prepared in another, so that the first real
 * drawing builds no shader program. The test draws while Warmup watches, writes what was seen to a
 * list, changes the shader's name in it, and lets Warmup work through the list frame by frame. The
 * count of programs must then stay the same when the renamed shader is drawn.
 */
using Orvo.Engine.Graphics;

namespace Orvo.Tests.Engine.Graphics;

public sealed class WarmupTests : Studio
{
    /// <summary>
    /// One text registered under two names: what is noted for the first is valid for the second,
    /// whose programs have not been needed yet.
    /// </summary>
    private const string Source = """
        #pragma shader Warmup/Seen
        #pragma shader Warmup/Prepared
        layout(std140) uniform Surface
        {
            vec4 _Color;    // = 1 1 1 1
        };
        uniform sampler2D _MainTex;
        #ifdef FRAGMENT
        void main()
        {
            Surface3 s = Surface3(_Color.rgb * texture(_MainTex, uv).rgb, faceNormal(), 0.0, 0.5, 1.0);
            result = lit(shine(s, normalize(eye.xyz - place), sunlight()), 1.0);
        }
        #endif
        """;

    [Fact]
    public void WhatALoadingScreenHasPreparedIsDrawnWithoutANewProgram() => Draw(() =>
    {
        Assert.SkipUnless(SoftwareCard.SharesMemory, "A graphics card needs no such help.");
        Shader.Register(Source);
        var (list, scene) = (Path.GetTempFileName(), Scenes.Active.Name);
        var eye = new SceneObject("Camera").Add<Camera>().Transform;
        eye.LookAt(Vector3.UnitZ);
        // The pictures differ in size and in having mips, so more than one kind of texture is
        // noted and prepared.
        Texture[] pictures = [new(4, 4, new byte[64]), new(3, 5, new byte[60]) { HasMips = false }];

        // Watching has to start before the first Show, or there would be nothing to note.
        Warmup.Watch();
        Show("Warmup/Seen");
        // A kind of drawing, and the places where it was seen.
        File.WriteAllText(list, $"Old 0 None 0 0 0: {scene}");
        // The list holds only an old line, so the drawing just seen must be reported as missing,
        // with the scene's name after the colon.
        Assert.Contains(Warmup.Unprepared(list), line => line.StartsWith("Warmup/Seen ") && line.EndsWith(": " + scene));
        File.Delete(list);
        Warmup.Note(list);
        // As if another run had seen it.
        File.WriteAllText(list, File.ReadAllText(list).Replace("Warmup/Seen", "Warmup/Prepared"));
        // No line names this scene, so nothing is begun.
        Warmup.Begin(list, scene + "elsewhere");
        Assert.False(Warmup.IsUnderWay);
        Warmup.Begin(list, scene);
        Assert.True(Warmup.IsUnderWay);
        // Preparing goes on while frames pass. The limit turns a warmup that never ends into a
        // failed assertion below instead of a test that hangs.
        for (var i = 0; Warmup.IsUnderWay && i < 5000; i++)
        {
            Frame();
            Thread.Sleep(1);
        }
        // Counted after the preparation, so that only programs built by the drawing itself would
        // raise it.
        var programs = ShaderProgram.Count;
        Show("Warmup/Prepared");

        Assert.False(Warmup.IsUnderWay);
        Assert.Equal(programs, ShaderProgram.Count);
        File.Delete(list);

        void Show(string shader)
        {
            foreach (var picture in pictures) Put(Shapes.Box(Vector3.One), new Material(shader).Set("_MainTex", picture), new Vector3(0, 0, 5));
            for (var i = 0; i < 3; i++) Frame();
        }

        static void Frame()
        {
            Loop.Advance(1 / 60.0);
            Window.Show();
        }
    });
}
