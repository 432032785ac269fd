using Orvo.Engine.Graphics;
using Silk.NET.OpenGL;

namespace Orvo.Tests.Engine.Graphics;

public sealed class ShowingTests : Studio
{
    [Fact]
    public void EveryPictureIsShownOnceAndInItsOrder() => Draw(() =>
    {
        var camera = new SceneObject("Camera").Add<Camera>(camera => camera.Clear = ClearMode.Color);
        List<byte> shown = [];
        Rest();
        for (var i = 1; i <= 5; i++)
        {
            camera.BackColor = new Color(0, i * 0.2f, 0);
            Play();
            Renderer.Show(TakeShown);
        }
        Rest();
        Assert.Equal([51, 102, 153, 204, 255], shown);

        // Whoever stops drawing leaves no picture behind.
        static void Rest()
        {
            Renderer.Rests = true;
            Play();
            Renderer.Rests = false;
        }

        void TakeShown()
        {
            Span<byte> pixel = stackalloc byte[4];
            Renderer.Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, 0);
            Renderer.Gl.ReadPixels(10, 10, 1, 1, PixelFormat.Rgba, PixelType.UnsignedByte, pixel);
            shown.Add(pixel[1]);
        }
    });
}
