/*
 * Fills pickers with levels, heroes, grades and colours, restores the last name, level and hero
 * from the preferences, and turns the current picks into a PlayerInfo on request. SetDependency
 * has to run before OnStart, which reads the mediator, the localization and the content. After
 * that the pickers' Changed events drive the updates: a new hero rebuilds the grade and colour
 * pickers, while a new grade or colour just reloads the character. Name, level and hero are
 * written back to the preferences, but grade and colours are not.
 */
using Kestro.Localization;
using Kestro.Mediator;
using Pexa.Client;
using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Matchmaking;
using Pexa.Meta.Operations;
using Pexa.Meta.State.Primitives;

namespace Pexa.Meta.Presenters.Launcher;

/// <summary>Lets a tester choose name, hero and level, and shows the chosen hero.</summary>
public sealed class PlayerInfoProvider : UIElementBase
{
    const string FallbackLevel = "EcsTestScene";

    readonly IMatchmakerUserPreferences _userPreferences = DefaultMatchmakerUserPreferences.Instance;
    IMediator _mediator = null!;
    ILocalizationProvider _localization = null!;
    ICharacterRenderer _renderer = null!;
    MatchContent _content = null!;
    /// <summary>
    /// Sorted by Id and in the same order as the entries of SkinsDropdown, so that the picker's
    /// index is also the index here. Empty until OnStart, so GetPlayerInfo can't be called earlier.
    /// </summary>
    IHero[] _allSkins = [];

    public InputField PlayerNameInput { get; set; } = null!;
    public Picker LevelsDropdown { get; set; } = null!;
    public Picker SkinsDropdown { get; set; } = null!;
    public Picker SkinGrade { get; set; } = null!;
    public Picker SkinColor { get; set; } = null!;
    public Picker HairColor { get; set; } = null!;
    public ExtendedImage FirstMap { get; set; } = null!;
    public ExtendedImage LastMap { get; set; } = null!;

    LevelTableConfig Levels => _content.Levels.Config;

    public void SetDependency(
        IMediator mediator,
        ILocalizationProvider localization,
        ICharacterRenderer renderer,
        MatchContentSource content
    )
    {
        _mediator = mediator;
        _localization = localization;
        _renderer = renderer;
        _content = content.Get();
    }

    public string GetSelectedLevel() => LevelsDropdown.Text;

    /// <summary>
    /// Reads the controls at the moment of the call. The grade is the position in the picker, not
    /// the number shown: for a hero whose StartLevel is 3, the entry "4" gives Grade 1.
    /// </summary>
    public PlayerInfo GetPlayerInfo() =>
        new()
        {
            Name = PlayerNameInput.Text,
            Skin = new Skin
            {
                Id = _allSkins[SkinsDropdown.Index].Id,
                Grade = (byte)SkinGrade.Index,
                SkinColor = (ushort)SkinColor.Index,
                HairColor = (ushort)HairColor.Index,
            },
        };

    protected override void OnStart()
    {
        PlayerNameInput.Limit = RelayGreeting.MaxNameLength;
        PlayerNameInput.Text = _userPreferences.Nickname ?? "";
        PlayerNameInput.Deselected.Subscribe(_ => KeepName()).EndWith(this);

        // SetOptions doesn't raise Changed, so the maps of the restored level need the explicit
        // ShowMaps below.
        LevelsDropdown.SetOptions(Levels.GetLevelsList().DefaultIfEmpty(FallbackLevel), _userPreferences.Level);
        LevelsDropdown.Changed.Subscribe(_ => KeepLevel()).EndWith(this);
        ShowMaps();

        _allSkins = [.. _mediator.Dispatch(new HeroQuery.AllHeroes()).Values.OrderBy(hero => hero.Id)];
        SkinsDropdown.SetOptions(
            _allSkins.Select(hero => _localization.Get(hero.NameAlias).Value),
            _userPreferences.Skin
        );
        SkinsDropdown.Changed.Subscribe(_ => KeepHero()).EndWith(this);
        SetupSkinOptions();
        Observable
            .Merge(SkinGrade.Changed, SkinColor.Changed, HairColor.Changed)
            .Subscribe(_ => ShowHero())
            .EndWith(this);
    }

    void KeepName()
    {
        Log.Info($"Changed name to: {PlayerNameInput.Text}");
        _userPreferences.Nickname = PlayerNameInput.Text;
    }

    void KeepLevel()
    {
        _userPreferences.Level = LevelsDropdown.Text;
        ShowMaps();
    }

    void KeepHero()
    {
        // The shown, localized name is stored, and OnStart looks it up among the names in the
        // current language. If it isn't found, the first hero is selected.
        _userPreferences.Skin = SkinsDropdown.Text;
        SetupSkinOptions();
    }

    void SetupSkinOptions()
    {
        var hero = _allSkins[SkinsDropdown.Index];
        var grades = Math.Min(hero.MaxLevel, _content.Skins.GradesOf(hero.Id).Count);
        // No chosen text is passed here or for the colours, so a change of hero puts all three
        // pickers back to their first entry.
        SkinGrade.SetOptions(Enumerable.Range(hero.StartLevel, grades).Select(level => $"{level}"));

        // Colours are numbered from 1; 0 leaves the hero their own colour.
        string[] colors =
        [
            _localization.Get("launcher_own_color").Value,
            .. _content.Skins.Palette.Colors.Values.Select(hex =>
                $"<b><color={hex}>{hex.ToUpperInvariant()}</color></b>"
            ),
        ];
        SkinColor.SetOptions(colors);
        HairColor.SetOptions(colors);
        ShowHero();
    }

    void ShowHero() => _renderer.SetAndLoadCharacter(new CharacterParams(GetPlayerInfo().Skin));

    /// <summary>
    /// A level that isn't in the table leaves both images as they are. With a single stage, both
    /// show the same map.
    /// </summary>
    void ShowMaps()
    {
        if (Levels.Levels.FirstOrDefault(level => level.Name == GetSelectedLevel()) is not { } chosen)
            return;

        FirstMap.LoadSpriteByPath($"map/{chosen.Stages[0].MapPool[0]}");
        LastMap.LoadSpriteByPath($"map/{chosen.Stages[^1].MapPool[0]}");
    }
}
