using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Tasks.Records;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using Orvo.Workshop.Mapmaking.Matches;
using Orvo.Workshop.Partymaking;
using Orvo.Workshop.Peoplemaking;
using Orvo.Workshop.Shopmaking;
using Orvo.Workshop.Sounds;

namespace Orvo.Places;

/// <summary>Everything the game can be asked for: scenes, cars, pictures and sounds.</summary>
public static class AllPlaces
{
    public static void Register()
    {
        // Every scene needs them, so they are read right away.
        Task.Run(static () => (OrvoSettings.Instance, OrvoSettings.Economy, OrvoDatabase.Instance)).ByItself("Settings and tables");
        GameLayers.Register();
        RecordData.Register();
        AllScenes.Register(typeof(AllPlaces).Assembly);
        CarWorkshop.Register();
        PeopleWorkshop.Register();
        MovePictures.Register();
        AllPictures.Register();
        RoutePictures.Register();
        PartyShapes.Register();
        ChestPictures.Register();
        AllSounds.Register();
    }
}
