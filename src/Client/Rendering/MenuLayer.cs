namespace Pexa.Client.Rendering;

public static class MenuLayer
{
    /// <summary>Where the menus' heroes and their effects are drawn. Only the menus' own camera sees it.</summary>
    public static readonly int Index = RenderLayers.Hidden("CharacterRenderer");
}
