using Engine.UI;

namespace Pexa.Meta.PresentationModels;

/// <summary>What in the level did it, when no player did.</summary>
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
