using Orvo.Engine.Ui;
using Orvo.Game.Shell;

namespace Orvo.Places;

/// <summary>Between two scenes.</summary>
[Scene("LoadingScreen", Furniture.None)]
public static class LoadingScreen
{
    /// <summary>It stays for a moment before the next scene and its screens.</summary>
    private const int OverScreens = 40;

    public static void Build()
    {
        new SceneObject("Camera").Add<Camera>(static camera => (camera.Clear, camera.Mask) = (ClearMode.Color, 0));
        new SceneObject("Housekeeping").Add<Housekeeping>();
        Canvas.Create("Loading", OverScreens).Holds(SceneLoader.MakeLoadingScreen(AlternativeLoadingTester.Choose()));
    }
}
