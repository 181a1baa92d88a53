/*
 * Copies a level's Info into the views once per binding: the picture, the mode's icon and alias,
 * the player limit and the colour of its icon. Nothing is subscribed, so a later change in the
 * data shows only after another binding.
 */
using Pexa.Meta.Models.MainMenu;

namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows a level's picture, its game mode and its number of players.</summary>
public sealed class MapPreviewControl : BaseControl<MapData>
{
    public ExtendedImage Picture { get; set; } = null!;
    public ExtendedImage GameModeIcon { get; set; } = null!;
    public PexaTextWrapper PlayerCount { get; set; } = null!;
    public PexaTextWrapper GameMode { get; set; } = null!;
    public Graphic PlayersIcon { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        var info = Model.Info;
        Picture.LoadSpriteByPathOrDisable(info.PreviewImage);
        PlayerCount.Set(info.MaxPlayers);
        PlayersIcon.Color = info.MaxPlayersColor;
        GameMode.SetAlias(info.Alias);
        GameModeIcon.LoadSpriteByPathOrDisable(info.TypeIcon);
    }
}
