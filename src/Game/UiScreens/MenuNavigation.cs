namespace Pellwicks.Tovrin.UiScreens;

/// <summary>Leads the arrows and the gamepad from one control to the next.</summary>
public static class MenuNavigation
{
    /// <summary>Leads the arrows from one control to the next. A missing target means no way there.</summary>
    public static void SetExplicitNavigation(
        UiSelectable? selectable, UiSelectable? up, UiSelectable? down, UiSelectable? left, UiSelectable? right)
    {
        if (selectable.Exists())
            selectable.Navigation = UiNavigation.Explicit(up, down, left, right);
    }

    /// <summary>The two answers of a dialog: every direction leads to the other one.</summary>
    public static void LinkPair(UiSelectable first, UiSelectable second)
    {
        SetExplicitNavigation(first, second, second, second, second);
        SetExplicitNavigation(second, first, first, first, first);
    }

    /// <summary>Joins the usable choices of a row into a ring, each with the control below it.</summary>
    public static void ConfigureChoiceRow(UiSelectable?[] choices, UiSelectable?[]? below)
    {
        for (var i = 0; i < choices.Length; i++)
        {
            if (!IsUsable(choices[i]))
                continue;
            var under = i < below?.Length && IsUsable(below[i]) ? below[i] : choices[i];
            SetExplicitNavigation(choices[i], up: choices[i], under, Next(i, -1), Next(i, 1));
        }

        UiSelectable? Next(int from, int way)
        {
            for (var step = 1; step < choices.Length; step++)
                if (choices[(from + way * step + choices.Length) % choices.Length] is var next && IsUsable(next))
                    return next;
            return choices[from];
        }
    }

    /// <summary>Changes where the way up leads, and nothing else.</summary>
    public static void LeadUp(UiSelectable control, UiSelectable target)
        => SetExplicitNavigation(control, target, control.Navigation.Down, control.Navigation.Left, control.Navigation.Right);

    public static bool IsUsable([NotNullWhen(true)] UiSelectable? control) => control.Exists() && control.IsUsable;

    public static bool IsShown([NotNullWhen(true)] UiRect? panel) => panel.Exists() && panel.Owner.IsActive;

    public static bool IsInside(Component part, UiRect panel) => part.Owner.IsWithin(panel.Owner);
}
