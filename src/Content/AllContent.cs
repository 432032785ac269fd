using Orvo.Content.Cars;
using Orvo.Content.Mapmaking;
using Orvo.Content.Sounds;

namespace Orvo.Content;

/// <summary>Everything the game can be asked for: scenes, cars, pictures and sounds.</summary>
public static class AllContent
{
    public static void Register()
    {
        Game.Base.GameLayers.Register();
        AllScenes.Register();
        CarWorkshop.Register();
        AllPictures.Register();
        MapPictures.Register();
        AllSounds.Register();
    }
}
