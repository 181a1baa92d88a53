/*
 * Runs the customization screen from opening to leaving. OnOpen copies the worn ids into the
 * sections, and each tab choice raises _update, which makes BuildSection fill the grid for that
 * section. Selecting or hovering changes only the section's ids and the card, not the player's
 * state. CloseModule compares the chosen ids with the initial ones, asks if they differ, and sends
 * one command with all three ids before going back.
 */
using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The screen where the player selects an avatar, a frame and a background. The choice is saved only when they leave
/// it.
/// </summary>
public sealed partial class ProfileModuleModel(
    IBackNavigator navigator,
    TabConfig tabConfig,
    IReadOnlyStateContainer<Player> state,
    IHeroStatisticCardModelFactory cardFactory,
    IItemSizeProvider itemSizes,
    IMediator mediator,
    IDialogDataQueue dialogs,
    IChangeUsernameDialogProvider nameDialog,
    IProfileAvatarNotificatorAggregator avatarTabBadge,
    IProfileFrameNotificatorAggregator frameTabBadge,
    IProfileBackgroundNotificatorAggregator backgroundTabBadge,
    IProfileAvatarNotificatorUnit avatarBadges,
    IProfileFrameNotificatorUnit frameBadges,
    IProfileBackgroundNotificatorUnit backgroundBadges
) : BaseFullscreenModuleModel<IBackNavigator>(navigator), IProfileModuleModel
{
    const string BUTTON_OK_ALIAS = "button_save";
    const string BUTTON_CLOSE = "button_discard";
    const string CHANGE_APPLY_HEADER = "customization_apply_header";
    const string CHANGE_APPLY_BODY = "customization_apply_body";

    /// <summary>
    /// The order must match the numeric values of ProfileSectionType, which index this array below.
    /// It also sets the order of the tabs, whose selected index is looked up here.
    /// </summary>
    readonly Section[] _sections =
    [
        new(ProfileSectionType.Avatar, CustomizationType.Avatar, avatarTabBadge, avatarBadges),
        new(ProfileSectionType.Frame, CustomizationType.Frame, frameTabBadge, frameBadges),
        new(ProfileSectionType.Background, CustomizationType.Bg, backgroundTabBadge, backgroundBadges),
    ];
    readonly ReactiveEvent<Section> _update = new();
    /// <summary>
    /// Null until the first section is built. BuildSection and CloseModule use it to mark the
    /// badges of the section being left as seen.
    /// </summary>
    Section? _open;

    public IHeroStatisticCardModel HeroStatisticCard => Card;
    public IObservable<ITabCollectionModel> TabsModel => Observable.Create<ITabCollectionModel>(CreateTabs);

    public IObservable<RecycleCollectionPresentationModel> CurrentSectionModels =>
        CollectionObservableHelper.CreateCollectionObservable<RecycleCollectionPresentationModel, Section>(
            BuildSection,
            _update
        );

    /// <summary>
    /// Created on first use and then kept, so the card given to the view is the one that Preview
    /// changes.
    /// </summary>
    IModifiedHeroStatisticCard Card => field ??= cardFactory.CreateForPlayer();
    Section Avatars => _sections[(int)ProfileSectionType.Avatar];
    Section Frames => _sections[(int)ProfileSectionType.Frame];
    Section Backgrounds => _sections[(int)ProfileSectionType.Background];

    /// <summary>
    /// Starting with equal ids means that closing without a selection asks nothing. Calling it
    /// again discards unsaved choices.
    /// </summary>
    public void OnOpen()
    {
        foreach (var section in _sections)
        {
            var id = state.State.PlayerCustomization.GetIndexByType(section.Kind);
            section.Initial = id;
            section.Chosen = id;
            section.Preview = id;
        }
    }

    public void RequestChangeName() => nameDialog.ShowEnterNameDialog();

    public void CloseModule()
    {
        // Happens before the question, so the badges are consumed even if the player then stays on
        // the screen.
        _open?.ItemBadges.ConsumeAll();
        // Compares the final choices only: selecting another avatar and then the first one again
        // counts as no change. Previewed ids play no part.
        if (_sections.All(section => section.Chosen == section.Initial))
        {
            LeaveWith(section => section.Initial);
            return;
        }

        var discard = ButtonPresentationModel.Secondary(BUTTON_CLOSE);
        var save = ButtonPresentationModel.Primary(BUTTON_OK_ALIAS);
        // Dismissing the popup without pressing a button calls no LeaveWith, so the screen stays
        // open and the choices are kept.
        var question = new MessagePopupData(
            LabelModel.Alias(CHANGE_APPLY_HEADER),
            LabelModel.Alias(CHANGE_APPLY_BODY),
            new PoolableButtonsPresentationModel(discard, save),
            closeOnBackgroundClick: true
        );
        discard.OnClick.Subscribe(_ => LeaveWith(section => section.Initial)).AddTo(question);
        save.OnClick.Subscribe(_ => LeaveWith(section => section.Chosen)).AddTo(question);
        dialogs.Enqueue(question);
    }

    /// <summary>
    /// The selector decides which ids are applied. If avatar 3 was worn and 7 is chosen, discarding
    /// sends 3 and saving sends 7. The command is also sent when nothing has changed.
    /// </summary>
    void LeaveWith(Func<Section, int> id)
    {
        mediator.Dispatch(new ProfileCommand.ApplyProfileCustomization(id(Avatars), id(Frames), id(Backgrounds)));
        Back();
    }

    CompositeDisposable CreateTabs(IObserver<ITabCollectionModel> observer)
    {
        var tabs = new TabCollectionModel([
            .. _sections.Select(section => new TabElementControlModel(
                tabConfig.GetProfileAlias(section.Type),
                notificatorUnit: section.TabBadge
            )),
        ]);
        // Turns the selected tab's index into its section and passes it to BuildSection through
        // _update.
        var choices = tabs.ObserveSelectedTab.Subscribe(index => _update.Raise(_sections[index]));
        observer.OnNext(tabs);
        // Ending the subscription disposes both the listener and the tabs, so each subscriber to
        // TabsModel has its own set.
        return [choices, tabs];
    }

    /// <summary>
    /// Changes one id but sends all three to the card, so it shows the whole combination: hovering
    /// avatar 7 with frame 2 chosen shows both together.
    /// </summary>
    void Preview(Section section, int id)
    {
        section.Preview = id;
        Card.SetAvatar(Avatars.Preview);
        Card.SetBackground(Backgrounds.Preview);
        Card.SetFrame(Frames.Preview);
    }

    /// <summary>
    /// One tab, with three ids of its items: the one worn when the screen opened, the one selected since, and the one
    /// that the card previews.
    /// </summary>
    sealed record Section(
        ProfileSectionType Type,
        CustomizationType Kind,
        IBaseNotificator TabBadge,
        ICustomizationNotificatorUnit ItemBadges
    )
    {
        public int Initial { get; set; }
        public int Chosen { get; set; }
        public int Preview { get; set; }
    }
}
