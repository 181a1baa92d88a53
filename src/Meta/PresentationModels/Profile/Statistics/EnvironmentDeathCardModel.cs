using Engine.UI;

namespace Pexa.Meta.PresentationModels;

/// <summary>Shows which hazard of the level killed the player, when no other player did.</summary>
public interface IEnvironmentDeathCardModel
{
    string? IconPath { get; }
    Gradient? Gradient { get; }
}

public sealed class EnvironmentDeathCardModel : IEnvironmentDeathCardModel
{
    public string? IconPath { get; private set; }
    public Gradient? Gradient { get; private set; }

    public void Update(string? iconPath, Gradient? gradient)
    {
        IconPath = iconPath;
        Gradient = gradient;
    }
}
