using Engine.UI;

namespace Pexa.Meta.Installers;

/// <summary>Builds the views of the lobby while the player still logs in: one in each frame, so that the loading bar
/// moves on.</summary>
public sealed class LobbyHeadStart(ViewLibrary library) : ITickable
{
    /// <summary>The views that the lobby shows at once. A part may stand before the view that contains it, so that no
    /// frame has too much to build.</summary>
    public static readonly string[] Views =
    [
        "navigation/TopHud",
        "scenes/MetaScene",
        "lobby/Scenery",
        "lobby/LobbyModule",
        "quests/Label",
        "kit/ModuleButton",
        "kit/Purse",
    ];

    int _built;

    public void Tick()
    {
        if (_built == Views.Length)
            return;
        NeededMethods.Begin("lobby");
        library.BuildAhead(Views[_built++]);
    }
}
