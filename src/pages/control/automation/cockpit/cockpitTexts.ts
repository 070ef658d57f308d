import '../../../core/texts/panels/panelTexts.ts';
import '../automationTexts.ts';
