using Orvo.Game.Data;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Places.Halls;

/// <summary>Sees to it that the places to drive to have their pictures. The copy of the game behind this one paints them; without it, this one does.</summary>
internal sealed class PlacePainter : Component
{
    protected override void OnStart() => StartRoutine(Paint());

    private static IEnumerator Paint()
    {
        foreach (var index in Destinations.ByInterest)
        {
            var place = Destinations.All[index].Scene;
            yield return Backstage.Ready(Rehearsal.PictureOf(place));
            yield return System.Threading.Tasks.Task.Run(() => MapPictures.Preview(place, 0));
        }
    }
}
