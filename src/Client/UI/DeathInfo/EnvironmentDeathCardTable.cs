using Engine.Content;
using Engine.UI;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Cards that the death screen shows when the level has killed the hero. Hazards refer to a card by its
/// index.</summary>
public sealed class EnvironmentDeathCardTable
{
    const string File = "death-cards.json";

    public EnvironmentDeathCardData[] DeathInfo { get; init; } = [];

    public static EnvironmentDeathCardTable Read(ContentFolder content)
    {
        var table = new AuthoredJson().Read<EnvironmentDeathCardTable>(content, File);
        if (table.DeathInfo.Length == 0)
            throw new ContentException($"{content.PathOf(File)} needs at least the default card.");
        foreach (var card in table.DeathInfo)
            card.Table = table;
        return table;
    }

    /// <summary>Returns a card. The index comes from the server; if it is unknown here, the first card is
    /// returned.</summary>
    public EnvironmentDeathCardData CardAt(int index) => DeathInfo[(uint)index < (uint)DeathInfo.Length ? index : 0];
}

public sealed class EnvironmentDeathCardData
{
    const string DefaultCaption = "default_enviroment_death_card";

    public string Alias { get; set; } = "";
    public string IconPath { get; set; } = "";

    /// <summary>Whether a killer's card shows this in place of their toy. A fall doesn't: there the toy tells more.</summary>
    public bool ReplacesToy { get; set; }
    public bool EnableGradient { get; set; }
    public Gradient Gradient { get; set; } = Gradient.Between(Color.White, Color.White);
    public EnvironmentDeathCardTable? Table { get; internal set; }

    /// <summary>Localization key of the card's text.</summary>
    public string Caption => Alias.Length > 0 ? Alias : DefaultCaption;
}
