namespace Pexa.Meta.CharacterRenderer;

/// <summary>How heroes and toys are filmed for the menus: against nothing, in one flattering light, whatever level is loaded.</summary>
static class Studio
{
    public const int Samples = 4;

    /// <summary>From the upper left of a camera that looks along -Z.</summary>
    static readonly Sun Light = new()
    {
        Direction = Vector3.Normalize(new Vector3(-0.5f, -0.62f, -0.75f)),
        CastsShadows = false,
    };

    public static Camera NewCamera(string name, int layer) =>
        new()
        {
            Name = name,
            Layers = 1u << layer,
            Background = new Color(0, 0, 0, 0),
            Sun = Light,
            Far = 40,
            Depth = -10,
        };
}
