using System.Reflection.Metadata;
using Orvo.Lab;

[assembly: MetadataUpdateHandler(typeof(FreshLayout))]

namespace Orvo.Lab;

/// <summary>A page is laid out once: after an edit that "dotnet watch" brings into the running game, the open one is laid out anew.</summary>
internal static class FreshLayout
{
    /// <summary>Called by the runtime, in a thread of its own.</summary>
    public static void UpdateApplication(Type[]? _) => Loop.Post(static () =>
    {
        if (Scenes.Active.Name == WidgetPages.Scene) Scenes.Load(WidgetPages.Scene);
    });
}
