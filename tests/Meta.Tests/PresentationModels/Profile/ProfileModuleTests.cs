/*
 * Checks the profile screen, where avatars and frames are tried on, chosen and then saved or
 * discarded. The constructor gives the player some items, goes to the profile module, makes a
 * model of its own and records what it shows; the tests act on that model. Face and Tiles read the
 * latest recorded values, so they follow each change of item or tab.
 */
using Engine.Injection;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.PresentationModels;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Tests;

public sealed class ProfileModuleTests : IDisposable
{
    readonly Session _session = new();
    readonly Container _menus;
    readonly ProfileModuleModel _model;
    readonly List<RecycleCollectionPresentationModel> _grids;
    readonly List<IAvatarPresentationModel> _onCard;
    readonly ITabCollectionModel _tabs;

    public ProfileModuleTests()
    {
        _menus = _session.OpenMenus();
        // Six avatars join the one the player already has, which makes the seven tiles of the
        // first tab: index 0 is avatar 1 and index 2 is avatar 12.
        var avatars = new pexaDTO.Customization { Type = 0, Ids = { 11, 12, 13, 14, 15, 16 } };
        var frames = new pexaDTO.Customization { Type = 1, Ids = { 8 } };
        _session.Grant(new() { Customizations = { avatars, frames } });
        _menus.Get<IMetaNavigator>().ChangeModule(ModuleName.Profile);
        _session.Until(() => _menus.Get<IMetaNavigator>().CurrentModule.Value?.ModuleName == ModuleName.Profile);
        _model = _menus.Make<ProfileModuleModel>();
        // The model is made here and not by the navigator, so it has to be opened by hand. That
        // comes before the recordings, since the [0] below needs a value to be there.
        _model.OnOpen();
        _onCard = _model.HeroStatisticCard.Avatar.Recorded();
        _grids = _model.CurrentSectionModels.Recorded();
        _tabs = _model.TabsModel.Recorded()[0];
    }

    string? Face => _onCard[^1].AvatarSettings.Image;

    /// <summary>
    /// Flattens the rows of the current grid, so an index runs on across rows. It is built anew on
    /// each access and has to be read again after a change of tab.
    /// </summary>
    List<IProfileCustomizationElementModel> Tiles =>
        [
            .. _grids[^1]
                .Items.Cast<PoolableScrollContainerModel>()
                .SelectMany(row => row.Items)
                .Cast<IProfileCustomizationElementModel>(),
        ];

    public void Dispose() => _session.Dispose();

    [Fact]
    public void Pointing_tries_an_item_on_and_the_stick_stays_among_those_that_are_owned()
    {
        Assert.Equal(7, Tiles.Count);

        Tiles[2].SelectionPresentationModel!.OnHoverEnter();
        Assert.Equal("avatar/12", Face);
        Tiles[2].SelectionPresentationModel!.OnHoverExit();
        Assert.Equal("avatar/1", Face);

        _model.NavigateByGrid(GridNavDirection.Up);
        Assert.Equal("avatar/12", Face);
        // Nine steps are more than there are tiles. Wrapping round from index 2 would end at index
        // 4, avatar 14, so avatar 16 shows that the focus stops at the end.
        for (var i = 0; i < 9; i++)
            _model.NavigateByGrid(GridNavDirection.Right);
        Assert.Equal("avatar/16", Face);

        _tabs.SelectVirtual(1);
        // Changing the tab takes off an avatar that was tried on but not chosen.
        Assert.Equal("avatar/1", Face);
    }

    [Theory]
    [InlineData(0, "avatar/1", 1)]
    [InlineData(1, "avatar/11", 8)]
    public void The_choices_of_all_tabs_are_discarded_or_saved_together(int button, string face, int frame)
    {
        // A second view of the avatar, outside the module. It is checked after the answer, to show
        // whether the choice was taken over beyond the card.
        var inTopBar = _menus.Get<IProfileElementsFactory>().CreateObservableAvatarForSocialProfile().Avatar.Recorded();
        _model.NavigateByGrid(GridNavDirection.Right);
        _model.SelectHoveredItem();
        _tabs.SelectVirtual(1);
        // Tiles now means the frames, and index 1 is frame 8. The avatar chosen on the first tab
        // is still waiting, so the answer decides about both: button 0 discards them and button 1
        // saves them.
        Tiles[1].Select();

        _model.CloseModule();
        var question = (MessagePopupData)_menus.Get<IDialogDataQueue>().CurrentItem.Value!;
        question.PoolableButtonsModel.ButtonModels[button].Click();

        Assert.Equal(face, inTopBar[^1].AvatarSettings.Image);
        Assert.Equal(frame, _session.Player.PlayerCustomization.FrameId);
        _session.AssertSamePlayer();
    }
}
