/*
 * Walks through the view templates by name and gathers their mistakes, so that one failing run
 * lists them together instead of stopping at the first. MissingStates, MissingTexts and
 * MissingSprites each examine one behaviour and return a message for each name that does not
 * exist. The remaining tests compare the menu tables with the templates and check what is reported
 * when a view asks for an unknown state at run time.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Engine.Content;
using Engine.Scenes;
using Engine.UI;
using Kestro.Localization;
using Kestro.UI.Base;
using Kestro.UI.StateSwitcher;
using Pexa.Meta.Platform.Localization;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Common;

namespace Pexa.Meta.Tests;

/// <summary>Finds the mistakes of all templates before a player does. Building one checks its parts and its
/// sprites.</summary>
public sealed partial class TemplateTests
{
    [Fact]
    public void Every_template_has_its_parts_states_sprites_and_texts()
    {
        using var kit = new Kit();
        var ui = kit.Menu.UI;
        var keys = kit.Get<ILocalizationConfigProvider>().Localization.TextsOf(ExtSystemLanguage.English).Keys;
        // A set, because the same mistake can be met through several templates and should be
        // listed once.
        var mistakes = new SortedSet<string>();

        // Without this check the test would pass if no templates were found at all.
        Assert.NotEmpty(ui.Views!.Names);
        foreach (var name in ui.Views.Names)
        {
            try
            {
                foreach (var behaviour in Kit.All<SceneBehaviour>(ui.Views.Template(name)))
                    mistakes.UnionWith([
                        .. MissingStates(behaviour),
                        .. MissingTexts(behaviour, keys),
                        .. MissingSprites(behaviour, name, ui.Sprites),
                    ]);
            }
            catch (ContentException error)
            {
                // A template that cannot be built adds its own message and the loop goes on with
                // the next one. Its remaining behaviours are not examined in this run.
                mistakes.Add(error.Message);
            }
        }
        Assert.True(mistakes.Count == 0, string.Join('\n', mistakes));
    }

    [Fact]
    public void Every_row_of_the_tables_names_a_template_and_every_cell_can_come_from_a_pool()
    {
        using var kit = new Kit();
        var views = kit.Menu.UI.Views!;
        var tables = kit.Get<MenuTables>();
        // Nothing is compared here: a name passes when Template returns without throwing.
        Assert.All(tables.Templates, name => views.Template(name));
        Assert.All(
            tables.Cells.Values,
            cell => Assert.NotNull(views.Template(cell.Template).Get<PoolableBaseControl>())
        );
    }

    [Fact]
    public void Every_kind_of_cell_has_a_template_but_two_that_no_scene_shows()
    {
        using var kit = new Kit();
        // Except keeps the order of the enum values and Equal compares order, so the two must
        // stand in that order. The test fails both when a new type lacks a cell and when one of
        // these two gains one.
        Assert.Equal(
            [PoolableComponentType.QuestCard, PoolableComponentType.GachaDetailsDropProbabilites],
            Enum.GetValues<PoolableComponentType>().Except(kit.Get<MenuTables>().Cells.Keys)
        );
    }

    [Fact]
    public void An_unknown_state_is_reported_once_with_its_line_and_the_nearest_name()
    {
        using var kit = new Kit();
        var switcher = kit.Show<CompositeStateSwitcher>("kit/SmallButton");
        switcher.SwitchState("GreenFrame");
        switcher.SwitchState("GreenFrame");
        // Single demands exactly one complaint for the two calls. The complaint points into
        // Button.json although the template shown is kit/SmallButton, so it follows the switcher's
        // source and not the name of the view.
        Assert.Matches(@"Button\.json\(\d+,\d+\).*'GreenFrame'.*'GreenFramed'", Assert.Single(kit.Complaints));
    }

    /// <summary>
    /// The States attribute on a property lists the names its switcher must know. Properties
    /// without the attribute yield nothing, and a switcher that is not set is skipped here.
    /// </summary>
    static IEnumerable<string> MissingStates(SceneBehaviour behaviour) =>
        from property in behaviour.GetType().GetProperties()
        from state in property.GetCustomAttribute<StatesAttribute>()?.Names ?? []
        let switcher = property.GetValue(behaviour) as CompositeStateSwitcher
        where switcher != null && !switcher.Names.Contains(state)
        select $"{switcher.Source}: {behaviour.GetType().Name} needs the state '{state}'.{Nearest.Hint(state, switcher.Names)}";

    /// <summary>
    /// Text keys come from two places: a label's own alias, and the values that an
    /// AliasStatesComponent gives to its target label in each state. An empty key means no text is
    /// wanted and is not a mistake.
    /// </summary>
    static IEnumerable<string> MissingTexts(SceneBehaviour behaviour, ICollection<string> keys)
    {
        IEnumerable<(TextWrapperBase Label, string Key)> used = behaviour switch
        {
            TextWrapperBase { HasAlias: true } label => [(label, label.Alias!)],
            AliasStatesComponent aliases => aliases.States.SelectMany(holder =>
                holder.States.Select(state => ((TextWrapperBase)holder.Target, state.Value))
            ),
            _ => [],
        };
        return used.Where(one => one.Key != "" && !keys.Contains(one.Key))
            .Select(one => $"{one.Label.Source}: There is no text '{one.Key}'.{Nearest.Hint(one.Key, keys)}");
    }

    /// <summary>
    /// Sprite paths are found in the tags inside label texts and in the values of sprite states.
    /// Empty paths are skipped, and the message names the view that was being examined.
    /// </summary>
    static IEnumerable<string> MissingSprites(SceneBehaviour behaviour, string view, SpriteLibrary sprites)
    {
        var used = behaviour switch
        {
            Label label => SpriteTag().Matches(label.Text).Select(tag => tag.Groups[1].Value),
            SpriteStatesComponent states => states.States.SelectMany(holder =>
                holder.States.Select(state => state.Value)
            ),
            _ => [],
        };
        return used.Where(path => path != "" && !sprites.Exists(path))
            .Select(path => $"views/{view}.json: There is no sprite '{path}'.");
    }

    /// <summary>
    /// The lazy group ends at the first closing bracket, so a text with tags for a and b yields a
    /// and b. A greedy one would run on to the last bracket and yield a single wrong path.
    /// </summary>
    [GeneratedRegex("<sprite=(.*?)>")]
    private static partial Regex SpriteTag();
}
