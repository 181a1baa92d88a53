/*
 * Lets the player pick a language and stores it only when the choice is confirmed. Reading
 * Languages fills one shared navigator, whose select handler highlights an element and keeps its
 * language in _selectedLanguage. Clicks, NavigateTo and the list's preselection all go through
 * that navigator. The confirm button from Buttons then calls ApplyCurrentSelected, which writes
 * the kept language to the configuration.
 */
using Pexa.Meta.Platform.Localization;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.PresentationModels;

public sealed class ChooseLanguageDialogData : DialogData
{
    /// <summary>
    /// Columns of the grid that NavigateTo moves through. A view has to show Languages with the
    /// same width, or the directions won't match the screen.
    /// </summary>
    public const int ELEMENTS_ON_LINE = 3;

    readonly ILocalizationProvider _localizationProvider;
    readonly ILocalizationConfigProvider _configProvider;
    readonly SelectableElementsNavigator<ILanguageElementPresentationModel> _navigator;
    /// <summary>
    /// Outlives a rebuild of the list, so a new reading of Languages selects the player's last
    /// choice again.
    /// </summary>
    ExtSystemLanguage _selectedLanguage;

    public ChooseLanguageDialogData(
        ILocalizationProvider localizationProvider,
        ILocalizationConfigProvider configProvider,
        DialogsQueuePriority dialogsQueuePriority = DialogsQueuePriority.Default,
        bool backgroundClose = true
    )
        : base(dialogsQueuePriority, backgroundClose)
    {
        _localizationProvider = localizationProvider;
        _configProvider = configProvider;
        _selectedLanguage = localizationProvider.Language;
        var grid = new GridNavigator<ILanguageElementPresentationModel>(
            ELEMENTS_ON_LINE,
            enableUpDownJump: false,
            enableLeftRightJump: false,
            keepDirectionOnEmpty: true,
            rotateCounterClockwise: false,
            inverseLeftRight: false,
            enableNearestJump: false
        );
        _navigator = new SelectableElementsNavigator<ILanguageElementPresentationModel>(
            grid,
            new(rightFirst: false)
        ).AddTo(this);
        _navigator.SetOnSelected(element =>
        {
            element.SetHighlighted(true);
            _selectedLanguage = element.Language;
        });
        _navigator.SetOnDeselected(element => element.SetHighlighted(false));
        _navigator.SetOnConfigureElement(
            (element, subscriptions) => subscriptions.Add(element.OnClick.Subscribe(_ => _navigator.Select(element)))
        );
    }

    public override DialogType DialogType => DialogType.ChooseLanguage;

    /// <summary>Creates a new list at each reading. The current language is highlighted at first.</summary>
    public CommonCollectionModel Languages
    {
        get
        {
            // The navigator is shared by all readings, so without this the languages would be
            // added a second time.
            _navigator.Clear();
            foreach (var language in _localizationProvider.CurrentLocalizationSettings?.Keys ?? [])
                _navigator.AddElementToTheEnd(new LanguageElementPresentationPresentationModel(language));
            // If the language isn't in the settings, nothing is preselected and _selectedLanguage
            // keeps its value.
            if (_navigator.Items.FirstOrDefault(element => element.Language == _selectedLanguage) is { } current)
                _navigator.Select(current);
            // A copy, so that the next Clear doesn't empty a list already handed out.
            return new CommonCollectionModel([.. _navigator.Items]);
        }
    }

    /// <summary>
    /// Each subscription builds its own row of buttons, which lives until that subscription is
    /// disposed.
    /// </summary>
    public IObservable<IPoolableButtonsPresentationModel> Buttons =>
        Observable.Create<IPoolableButtonsPresentationModel>(observer =>
        {
            var confirm = ButtonPresentationModel.Primary("confirm");
            var applying = confirm.OnClick.Subscribe(_ => ApplyCurrentSelected());
            var row = new PoolableButtonsPresentationModel(ButtonPresentationModel.CancelButton, confirm);
            observer.OnNext(row);
            return new CompositeDisposable(applying, row);
        });

    public void ApplyCurrentSelected() => _configProvider.Localization.CurrentLanguage.Value = _selectedLanguage;

    public void NavigateTo(GridNavDirection direction) => _navigator.MoveBy(direction);
}
