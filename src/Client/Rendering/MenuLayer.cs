namespace Pexa.Client.Rendering;

public static class MenuLayer
{
    /// <summary>Render layer of the menus' heroes and their effects. Only the menus' own camera draws it.</summary>
    public static readonly int Index = RenderLayers.Hidden("CharacterRenderer");
}
