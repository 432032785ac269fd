using System.Text;

namespace Orvo.Game.Base;

/// <summary>The cells of one row of a table.</summary>
public class CSVRow : List<string>
{
}

/// <summary>
/// Reads a table row by row. Cells in quotes may hold commas, doubled quotes and line breaks; the two characters \n stand for a line break anywhere.
/// </summary>
public sealed class CSVReader(string text)
{
    private int at;

    /// <summary>The next row that is not blank, or none at the end. An empty last cell is left out unless it stands in quotes.</summary>
    public CSVRow? ReadRow()
    {
        while (at < text.Length && text[at] < ' ') at++;
        if (at >= text.Length) return null;

        var row = new CSVRow();
        var cell = new StringBuilder();
        var (quoted, begun) = (false, false);
        for (; at < text.Length; at++)
        {
            var c = text[at];
            if (quoted)
            {
                if (c == '"' && Next() == '"') cell.Append(text[at++]);
                else if (c == '"') quoted = false;
                else if (c != '\r' || Next() != '\n') Add(c);
            }
            else if (c is '\n' or '\r') break;
            else if (c == ',') End();
            else if (c == '"' && cell.Length == 0) quoted = begun = true;
            else Add(c);
        }
        if (cell.Length > 0 || begun) End();
        return row;

        char Next() => at + 1 < text.Length ? text[at + 1] : '\0';

        void Add(char c)
        {
            if (c != '\\' || Next() != 'n')
            {
                cell.Append(c);
                return;
            }
            cell.Append('\n');
            at++;
        }

        void End()
        {
            row.Add(cell.ToString());
            cell.Clear();
            begun = false;
        }
    }
}
