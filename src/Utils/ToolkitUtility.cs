using Engine.UI;

namespace Pexa.Utils;

/// <summary>Shows and hides elements of menus.</summary>
public static class ToolkitUtility
{
    const DisplayStyle _flex = DisplayStyle.Flex,
        _hide = DisplayStyle.None;

    public static void SetDisplay(this VisualElement element, bool displaying) =>
        element.Display = displaying ? _flex : _hide;

    public static void Show(this VisualElement element) => element.Display = _flex;

    public static void Hide(this VisualElement element) => element.Display = _hide;

    public static bool IsDisplay(this VisualElement element) => element.Display != _hide;

    public static void SwitchDisplay(this VisualElement element) => element.SetDisplay(!element.IsDisplay());
}
